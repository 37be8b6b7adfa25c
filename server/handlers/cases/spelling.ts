/** For comparing: plates and numbers are the same however their parts are joined, and whatever unseen signs were copied with them. */
export const plain = (text: unknown): string =>
  String(text ?? '')
    .toLowerCase()
    .replaceAll(/[\s\p{Pd}\p{Cf}]/gu, '')
