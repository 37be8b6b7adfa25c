/*
 * Supplies the wording of the distribution pages as one table from message key to a pair of texts,
 * English first and German second. Other code holds only the keys: useSigningTab, for instance,
 * passes the Title and Text keys of CreateDistributionJob to the message service when a job can't
 * be created. The keys are plain strings there, so renaming one here means changing each place
 * that uses it. Several prefixes live side by side in the table, and a prefix alone therefore
 * doesn't tell which page shows a text.
 */
import type { Texts } from '../shell/texts.ts'

/**
 * Both languages must be given, in this order, as nothing but the position tells them apart. Some
 * sentences come in two parts whose ends must keep fitting together: distributionErrorGeneral1
 * opens a bracket that distributionErrorGeneral2 closes, so with 409 between them the user reads
 * "refused the dispatch (409). If this happens again". The end of a distribution.channel key is
 * the channel's code in its exact case, such as the inSign with which useSigningJobs asks for a
 * job. Unlike a type annotation, satisfies checks the table against Texts and still leaves the
 * exact keys in the exported type.
 */
export default {
  'distribution.switch.send': ['Send', 'Senden'],
  'distribution.switch.sign': ['Sign', 'Unterschreiben'],
  'distribution.channel.Print': ['Print', 'Druck'],
  'distribution.channel.DorozOdu': ['DorozOdu', 'DorozOdu'],
  'distribution.channel.EMail': ['E-mail', 'E-Mail'],
  'distribution.channel.Connect': ['Connect portal', 'Connect-Portal'],
  'distribution.channel.inSign': ['Signature (inSign)', 'Unterschrift (inSign)'],
  'distribution.channel.PerSaldo24': ['PerSaldo24', 'PerSaldo24'],
  'distribution.email.subject': ['Subject', 'Betreff'],
  'distribution.recipientName': ['Recipient', 'Empfänger'],

  'distribution.recipient.msg.CreateRecipient.part1': [
    'This case has nobody yet to send documents to.',
    'In diesem Fall gibt es noch niemanden, der Dokumente erhalten könnte.',
  ],
  'distribution.recipient.msg.CreateRecipient.part2': ['Add a party', 'Legen Sie einen Beteiligten an'],
  'case.edit.documents.CreateNewDocumentConfiguration': ['New dispatch', 'Neuer Versand'],
  'case.edit.documents.Loading': ['Loading …', 'Wird geladen …'],
  'case.edit.documents.NotComplate': ['Not finished', 'Nicht abgeschlossen'],
  'case.edit.documents.NotAvailableForApp': ['Cannot be edited in the app', 'In der App nicht bearbeitbar'],
  'case.edit.documents.Error': ['Failed – show the reason', 'Fehlgeschlagen – Grund anzeigen'],
  'case.documents.workflow_defined_job': ['Defined by the workflow', 'Vom Ablauf vorgegeben'],
  'case.documents.workflow_copy.open_copy.dialog_text': [
    'The dispatch has been copied. Open the copy?',
    'Der Versand wurde kopiert. Kopie öffnen?',
  ],
  'case.edit.documents.modal.DeleteJob.Title': ['Delete this dispatch?', 'Diesen Versand löschen?'],
  'case.edit.documents.modal.DeleteJob.Text': [
    'Its texts and generated documents are deleted with it. What has been sent is not called back.',
    'Seine Texte und erzeugten Dokumente werden mit gelöscht. Bereits Gesendetes wird nicht zurückgerufen.',
  ],
  'case.edit.documents.error.CreateDistributionJob.Title': [
    'The dispatch could not be created',
    'Der Versand konnte nicht angelegt werden',
  ],
  'case.edit.documents.error.CreateDistributionJob.Text': [
    'If it is not in the list, please try again.',
    'Wenn er nicht in der Liste steht, versuchen Sie es bitte noch einmal.',
  ],
  'distribution.noJobs': [
    'Nothing has been sent to this party yet.',
    'An diesen Beteiligten wurde noch nichts gesendet.',
  ],
  'distribution.jobsNotLoaded': [
    'The dispatches could not be loaded.',
    'Die Versandaufträge konnten nicht geladen werden.',
  ],
  'distribution.jobNotLoaded': ['The dispatch could not be loaded.', 'Der Versand konnte nicht geladen werden.'],
  'distribution.finished': ['Finished', 'Abgeschlossen'],
  'distribution.copy': ['Copy', 'Kopieren'],
  'distribution.open': ['Open', 'Öffnen'],
  'distribution.backToList': ['Back to the list', 'Zurück zur Liste'],

  'distribution.error': ['The documents were not changed', 'Die Dokumente wurden nicht geändert'],
  'distribution.distributionErrorAdding': [
    'A document could not be added or removed. Please try again.',
    'Ein Dokument konnte nicht hinzugefügt oder entfernt werden. Bitte versuchen Sie es noch einmal.',
  ],
  'distribution.distributionWarning': ['Nothing was sent', 'Es wurde nichts gesendet'],
  'distribution.distributionErrorFailedDocuments': [
    'At least one document could not be generated. Remove it and try again.',
    'Mindestens ein Dokument konnte nicht erzeugt werden. Entfernen Sie es und versuchen Sie es noch einmal.',
  ],
  'distribution.documentsRenewed': [
    'The case was changed. The documents are new: please look at them and send.',
    'Der Fall wurde geändert. Die Dokumente sind neu: Bitte sehen Sie sie an und senden Sie sie dann.',
  ],
  'distribution.distributionErrorGeneral1': [
    'The server has refused the dispatch (',
    'Der Server hat den Versand abgelehnt (',
  ],
  'distribution.distributionErrorGeneral2': [
    '). If this happens again, please tell support.',
    '). Wenn das wieder vorkommt, wenden Sie sich bitte an den Support.',
  ],
  'distribution.error.recipient.missing': ['Enter a recipient first.', 'Geben Sie zuerst einen Empfänger an.'],
  'distribution.error.recipient.invalid': [
    'A recipient is not valid. Please check it.',
    'Ein Empfänger ist ungültig. Bitte prüfen Sie ihn.',
  ],
  'distribution.error.documents.missing': [
    'Add at least one document first.',
    'Fügen Sie zuerst mindestens ein Dokument hinzu.',
  ],
  'distribution.error.job.started': [
    'This dispatch has already been started.',
    'Dieser Versand wurde bereits gestartet.',
  ],
  'distribution.error.job.unprepared': ['Prepare the documents first.', 'Bereiten Sie zuerst die Dokumente vor.'],
} satisfies Texts
