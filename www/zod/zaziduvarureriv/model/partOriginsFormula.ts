/** How a position came to its part number: `chosen` is from a list, such as that of other suppliers' parts, together with its price. */
export const partOrigins = { catalogue: 0, typed: 1, chosen: 4 }
