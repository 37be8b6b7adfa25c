/** Mail to this address never arrives, so that a failed job can be tried. */
export const failingAddress = 'nobody@example.invalid'

/** Who can be reached in the order network, and how each wants the documents. */
export const networkRecipients = [
  { id: 'hafenstern', recipient_id: 'hafenstern-claims', recipient_name: 'Hafenstern Versicherung', merge_pdf: true },
  {
    id: 'birkental',
    recipient_id: 'birkental-kfz',
    recipient_name: 'Birkental VVaG',
    merge_pdf: true,
    print_remove_pictures: true,
  },
  { id: 'seeadler', recipient_id: 'devkmodule', recipient_name: 'Seeadler Direkt', merge_pdf: false },
]
