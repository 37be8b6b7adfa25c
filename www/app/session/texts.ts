/*
 * Holds the wording for signing in and out, the PIN, the choice of a company, the forgotten
 * password, the menu and the tyre lists. An entry leads from a text key to a pair, English first
 * and German second. Code refers to the key alone, as the tyre options do with their translate
 * function, so wording can change freely while a renamed key has to be changed wherever it is
 * used. Some keys are plain words such as 'Login' or 'E-Mail'; they are keys like the dotted ones
 * and need not match the text shown.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * Names in braces are filled in when the text is shown and must be spelt alike in both languages:
 * with 16 as `time`, '({time} s)' reads '(16 s)'. The least PIN length of 5 is written out in two
 * entries, in both languages, and has to follow the check if that changes. 'BadCode' has its own
 * wording because the sign-in page turns a 'BadCredentials' refusal of a code into it, at a point
 * where the password was already accepted. `satisfies` checks the shape but keeps the exact keys
 * in the type.
 */
export default {
  'login.common.Login': ['Sign in', 'Anmelden'],
  'login.common.ForgottenPassword': ['Forgotten your password?', 'Passwort vergessen?'],
  'login.common.switchToLoginWithPassword': ['Sign in with password', 'Mit Passwort anmelden'],
  'login.common.switchToPin': ['Sign in with PIN', 'Mit PIN anmelden'],
  'login.common.supportSite': ['Go to the support pages', 'Zu den Support-Seiten'],
  'login.input.placeholder.Email': ['E-mail', 'E-Mail'],
  'login.input.placeholder.Password': ['Password', 'Passwort'],
  'login.input.placeholder.Code': ['Code', 'Code'],

  'login.error.BadCredentials.title': ['E-mail or password is wrong.', 'E-Mail oder Passwort ist falsch.'],
  'login.error.BadCredentials.body': [
    'Check both and try again.',
    'Prüfen Sie beides und versuchen Sie es noch einmal.',
  ],
  'login.error.BadCode.title': ['The code is wrong or has expired.', 'Der Code ist falsch oder abgelaufen.'],
  'login.error.BadCode.body': [
    'Sign in again and enter the current code.',
    'Melden Sie sich noch einmal an und geben Sie den aktuellen Code ein.',
  ],
  'login.error.userLocked.AccountLocked': ['Your account is locked.', 'Ihr Konto ist gesperrt.'],
  'login.error.userLocked.PleaseCheckYouEmail': [
    'We have sent you an e-mail that says how to unlock it.',
    'Wir haben Ihnen eine E-Mail geschickt, in der steht, wie Sie es entsperren.',
  ],
  'login.error.userLocked.NoEmailReceived': [
    'No e-mail received? Please look into your spam folder.',
    'Keine E-Mail erhalten? Bitte sehen Sie im Spam-Ordner nach.',
  ],
  'login.common.TakeOverSession': ['Take over the session', 'Sitzung übernehmen'],
  'login.common.YouAreAlreadyLogged': [
    'You are already signed in on another device.',
    'Sie sind bereits auf einem anderen Gerät angemeldet.',
  ],
  'login.common.WhenProceedingTheLogin': [
    'If you go on here, you are signed out there. What was not saved there is lost.',
    'Wenn Sie hier fortfahren, werden Sie dort abgemeldet. Was dort nicht gespeichert ist, geht verloren.',
  ],
  'login.common.deactivateClient.title': ['Your company account is deactivated.', 'Ihr Firmenkonto ist deaktiviert.'],
  'login.common.deactivateClient.body': [
    'Our support can tell you more and activate it again.',
    'Unser Support gibt Ihnen Auskunft und kann es wieder aktivieren.',
  ],
  'login.common.accountExpired.title': ['Your account has expired.', 'Ihr Konto ist abgelaufen.'],
  'login.common.accountExpired.body': [
    'Please turn to our support to have it extended.',
    'Bitte wenden Sie sich an unseren Support, um es zu verlängern.',
  ],

  'login.common.2fa.Title': ['One more step', 'Noch ein Schritt'],
  'login.common.2fa.sms.body.Text': [
    'We have sent you a code by text message. Enter it here.',
    'Wir haben Ihnen einen Code per SMS geschickt. Geben Sie ihn hier ein.',
  ],
  'login.common.2fa.TOTP.body.Text': [
    'Enter the code that your authenticator app shows.',
    'Geben Sie den Code ein, den Ihre Authenticator-App anzeigt.',
  ],
  'login.common.2fa.sms.newCode': ['Send a new code', 'Neuen Code senden'],
  'login.common.2fa.sms.newCode.Text': ['A new code is on its way.', 'Ein neuer Code ist unterwegs.'],
  'login.common.2fa.sms.newCode.Timer': ['({time} s)', '({time} s)'],
  'login.common.2fa.loginDifferentCreds': ['Sign in as somebody else', 'Mit anderen Daten anmelden'],

  'login.common.connectionIsBack.title': ['The connection is back.', 'Die Verbindung ist wieder da.'],
  'login.common.connectionIsBack.body': [
    'You signed in without it. Please sign in once more to work with the server.',
    'Sie haben sich ohne Verbindung angemeldet. Bitte melden Sie sich noch einmal an, um mit dem Server zu arbeiten.',
  ],
  'login.error.pin.lengthRequired.title': [
    'The PIN needs at least 5 digits, typed twice.',
    'Die PIN braucht mindestens 5 Ziffern, zweimal eingegeben.',
  ],
  'login.error.pin.mismatch.title': ['The two PINs differ.', 'Die beiden PINs sind verschieden.'],
  'login.error.pin.invalid.title': ['This PIN is wrong.', 'Diese PIN ist falsch.'],
  'login.input.placeholder.pin.loginTitle': ['Enter your PIN', 'Geben Sie Ihre PIN ein'],
  'login.input.placeholder.pin.deleteDigit': ['Delete the last digit', 'Letzte Ziffer löschen'],
  'login.input.placeholder.pin.description': [
    'Set a PIN to sign in faster on this device, also without a connection. Leave both fields empty to go on without one.',
    'Mit einer PIN melden Sie sich auf diesem Gerät schneller an, auch ohne Verbindung. Lassen Sie beide Felder leer, um ohne PIN fortzufahren.',
  ],
  'login.input.placeholder.pin.set': ['New PIN, at least 5 digits', 'Neue PIN, mindestens 5 Ziffern'],
  'login.input.placeholder.pin.confirm': ['Repeat the PIN', 'PIN wiederholen'],
  'login.input.placeholder.pin.notShow': ['Do not ask me again', 'Nicht mehr fragen'],

  'common.pleaseWait': ['Please wait …', 'Bitte warten …'],
  'common.Error': ['Please note', 'Bitte beachten'],
  'common.appName': ['Motor claims', 'Motor claims'],
  'case.language': ['Language', 'Sprache'],
  'login.common.server': ['Server', 'Server'],

  'auth.clientSelect.Title': ['Choose a company', 'Firma wählen'],
  'auth.clientSelect.Chosen': [
    'You have chosen a company and are signed in to it.',
    'Sie haben eine Firma gewählt und sind dort angemeldet.',
  ],
  'auth.clientSelect.Empty': [
    'None of your companies works with this app.',
    'Keine Ihrer Firmen arbeitet mit dieser App.',
  ],
  'auth.logout.unsent.Title': ['Marked damage is not sent yet', 'Markierte Schäden sind noch nicht gesendet'],
  'auth.logout.unsent.Text': [
    'It stays on this device and is missing from the amounts until somebody opens the calculation here and sends it:',
    'Sie bleiben auf diesem Gerät und fehlen in den Beträgen, bis jemand hier die Kalkulation öffnet und sie sendet:',
  ],
  'auth.logout.files.Title': ['Photos or files are not sent yet', 'Fotos oder Dateien sind noch nicht gesendet'],
  'auth.logout.files.Text': [
    'Photos and files that are only on this device: {count}. To send them, sign in here again and open them in their case.',
    'Fotos und Dateien, die nur auf diesem Gerät sind: {count}. Um sie zu senden, melden Sie sich hier wieder an und öffnen Sie sie in ihrem Fall.',
  ],
  'auth.noPin.Title': ['You have no PIN on this device', 'Sie haben auf diesem Gerät keine PIN'],
  'auth.noPin.Text': [
    'Without a connection only a PIN signs you in. Until there is one again, you cannot open the cases on this device.',
    'Ohne Verbindung können Sie sich nur mit einer PIN anmelden. Bis es wieder eine gibt, können Sie die Fälle auf diesem Gerät nicht öffnen.',
  ],
  'auth.noPin.offer': [
    'Without a connection only a PIN signs you in when the app was closed. To set one, sign in again with your password now.',
    'Wurde die App geschlossen, können Sie sich ohne Verbindung nur mit einer PIN anmelden. Um eine festzulegen, melden Sie sich jetzt noch einmal mit Ihrem Passwort an.',
  ],
  'auth.noPin.set': ['Set a PIN', 'PIN festlegen'],
  'auth.noPin.later': ['Not now', 'Nicht jetzt'],
  'auth.logout.Text': ['You are being signed out …', 'Sie werden abgemeldet …'],
  'clients.business.login.multi-session-running': [
    'You are already signed in to this company on another device. Sign in here and end the session there?',
    'Sie sind bei dieser Firma bereits auf einem anderen Gerät angemeldet. Hier anmelden und die Sitzung dort beenden?',
  ],
  'clients.business.login.multi-session-expired': [
    'Too much time has passed since you signed in. Please sign in again.',
    'Seit Ihrer Anmeldung ist zu viel Zeit vergangen. Bitte melden Sie sich noch einmal an.',
  ],

  'session.ended.Title': ['Please sign in again', 'Bitte melden Sie sich noch einmal an'],
  'session.ended.Text': [
    'You were signed out: the app had not been used for a while, or you have signed in elsewhere.',
    'Sie wurden abgemeldet: Die App wurde eine Weile nicht benutzt, oder Sie haben sich woanders angemeldet.',
  ],

  'auth.forgottenPassword.ForgotPassword': ['Forgotten your password?', 'Passwort vergessen?'],
  'auth.forgottenPassword.PleaseEnterYourDepositedEmail': [
    'Enter the e-mail address of your account.',
    'Geben Sie die E-Mail-Adresse Ihres Kontos ein.',
  ],
  'auth.forgottenPassword.WeWillSendALink': [
    'We will send you a link to set a new password.',
    'Wir senden Ihnen einen Link, mit dem Sie ein neues Passwort setzen.',
  ],
  'auth.forgottenPassword.WeSendYouAnEmail': ['We have sent you an e-mail.', 'Wir haben Ihnen eine E-Mail geschickt.'],
  'auth.forgottenPassword.UseTheLinkWithinTheEmail': [
    'Use the link in it to set a new password.',
    'Mit dem Link darin setzen Sie ein neues Passwort.',
  ],
  'auth.forgottenPassword.NoEmailReceived': ['No e-mail received?', 'Keine E-Mail erhalten?'],
  'auth.forgottenPassword.PleaseCheckWhetherEmailIsSpam': [
    'Please look into your spam folder.',
    'Bitte sehen Sie im Spam-Ordner nach.',
  ],
  'E-Mail': ['E-mail', 'E-Mail'],
  'Send e-mail': ['Send e-mail', 'E-Mail senden'],
  Login: ['Back to sign-in', 'Zurück zur Anmeldung'],

  'dashboard.menu.Dashboard': ['Dashboard', 'Fälle'],
  'dashboard.menu.Settings': ['Settings', 'Einstellungen'],
  'dashboard.menu.Information': ['Information', 'Informationen'],
  'dashboard.menu.Support': ['Support', 'Support'],
  'dashboard.menu.SwitchClient': ['Switch company', 'Firma wechseln'],
  'dashboard.menu.Logout': ['Sign out', 'Abmelden'],

  'case.edit.vehicleData.tires.state_tires.new': ['New', 'Neu'],
  'case.edit.vehicleData.tires.state_tires.like_new': ['Like new', 'Neuwertig'],
  'case.edit.vehicleData.tires.state_tires.roadworthy': ['Roadworthy', 'Verkehrssicher'],
  'case.edit.vehicleData.tires.state_tires.notRoadworthy': ['Not roadworthy', 'Nicht verkehrssicher'],
  'case.edit.vehicleData.tires.state_tires.well': ['Good', 'Gut'],
  'case.edit.vehicleData.tires.state_tires.worn': ['Worn', 'Abgefahren'],
  'case.edit.vehicleData.tires.state_tires.washouts': ['Uneven wear', 'Auswaschungen'],
  'case.edit.vehicleData.tires.spare_wheel.spareWheel': ['Spare wheel', 'Reserverad'],
  'case.edit.vehicleData.tires.spare_wheel.compactSpareWheel': ['Compact spare wheel', 'Notrad'],
  'case.edit.vehicleData.tires.spare_wheel.repairKit': ['Repair kit', 'Reparaturset'],
} satisfies Texts
