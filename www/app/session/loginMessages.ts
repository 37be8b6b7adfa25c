/** What the sign-in page says to a refusal, and which of them ask for a second factor. */
/** Message keys of what the page can say, in their order. */
export const loginMessages = {
  showBadCredentials: ['login.error.BadCredentials.title', 'login.error.BadCredentials.body'],
  showBadCode: ['login.error.BadCode.title', 'login.error.BadCode.body'],
  pinLengthRequired: ['login.error.pin.lengthRequired.title'],
  pinMismatch: ['login.error.pin.mismatch.title'],
  pinInvalid: ['login.error.pin.invalid.title'],
  showUserIsLocked: [
    'login.error.userLocked.AccountLocked',
    'login.error.userLocked.PleaseCheckYouEmail',
    'login.error.userLocked.NoEmailReceived',
  ],
  showTakeOverSession: [
    'login.common.TakeOverSession',
    'login.common.YouAreAlreadyLogged',
    'login.common.WhenProceedingTheLogin',
  ],
  showClientIsDeactivated: ['login.common.deactivateClient.title', 'login.common.deactivateClient.body'],
  showAccountExpired: ['login.common.accountExpired.title', 'login.common.accountExpired.body'],
  showNoConnection: ['errors.noConnection.Title', 'errors.noConnection.Text'],
  showOtherRefusal: ['errors.request.Title', 'errors.unexpected.Text'],
  showConnectionIsBack: ['login.common.connectionIsBack.title', 'login.common.connectionIsBack.body'],
} as const
/**
 * Union of the keys above, so `messageOf` and `passingMessages` can name only messages that have
 * texts: a key renamed here without them fails the type check. `showNoConnection`,
 * `showOtherRefusal` and `showConnectionIsBack` belong to it too, although no result code in
 * `messageOf` leads to them.
 */
export type LoginMessage = keyof typeof loginMessages

/** Which message a refusal leads to. */
export const messageOf = new Map<string, LoginMessage>([
  ['BadCredentials', 'showBadCredentials'],
  ['AccountLocked', 'showUserIsLocked'],
  ['UserSessionRunning', 'showTakeOverSession'],
  ['AccountDeactivated', 'showClientIsDeactivated'],
  ['AccountExpired', 'showAccountExpired'],
  ['BadCode', 'showBadCode'],
  ['pinLengthRequired', 'pinLengthRequired'],
  ['pinMismatch', 'pinMismatch'],
  ['pinInvalid', 'pinInvalid'],
])
/** They go by themselves. */
export const passingMessages = new Set<LoginMessage>([
  'showBadCredentials',
  'pinLengthRequired',
  'pinMismatch',
  'pinInvalid',
])
/**
 * Looked up by result code like `messageOf`, with which it shares no key.
 * 'MultiFactorAuthenticationRequiredTotp' gives 'TOTP' here and undefined there; 'BadCredentials'
 * does the reverse. A code that is in neither map gets undefined from both, so whoever asks has to
 * choose a message for it.
 */
export const twoFactorMethods = new Map<string, 'SMS' | 'TOTP'>([
  ['MultiFactorAuthenticationRequiredSms', 'SMS'],
  ['MultiFactorAuthenticationRequiredTotp', 'TOTP'],
])
