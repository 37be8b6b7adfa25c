/** A PDF with one field, which is written as in such a file. */
export const formWith = (field: string): Uint8Array =>
  new TextEncoder().encode(`%PDF-1.7
1 0 obj<</Type/Catalog/Pages 2 0 R/AcroForm<</Fields[4 0 R]/SigFlags 1>>>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]/Annots[4 0 R]>>endobj
4 0 obj<</Type/Annot/Subtype/Widget/Rect[0 0 100 20]/P 3 0 R ${field}>>endobj
trailer<</Root 1 0 R>>`)

export const signedField =
  '/FT/Sig/T(sign)/V<</Type/Sig/Filter/Adobe.PPKLite/SubFilter/adbe.pkcs7.detached/ByteRange[0 20 30 20]/Contents<00>>>'
