/** Taking a vehicle away that no longer drives. Not what only sounds like it, such as the eye for towing and its painted cover. */
const words = [
  /schlepp(?!ö|oe|haken|kupplung|seil|stange|hebel|halter|schutz|warn)/,
  /\btow(?:ing|ed|age)?\b(?! (?:eye|hook|bar|hitch|bracket|cap))/,
  /remorquage|dépannage|vontatás|эвакуа|евакуа/,
]

export const towing = new RegExp(words.map(({ source }) => source).join('|'), 'iu')
