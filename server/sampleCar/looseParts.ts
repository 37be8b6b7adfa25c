/** What can be ordered for the sample car although no drawing shows it. It becomes a manual position. */
export const looseParts: { en: string; de: string; offer?: { partNo: string; price: number } }[] = [
  { en: 'Door trim clips, set', de: 'Clips für Türverkleidung, Satz', offer: { partNo: '990 011 00', price: 8.4 } },
  { en: 'Bumper rivets, set', de: 'Spreiznieten für Stoßfänger, Satz', offer: { partNo: '990 012 00', price: 6.9 } },
  { en: 'Door film, cut to size', de: 'Türfolie, Meterware' },
]
