/** What the insurers know when they are asked for a vehicle's policy. */

/** By the number of the insurer, then by the plate. */
export const policies: Record<string, Record<string, string>> = {
  1: { 'HH-KW 108': 'HS-K-5501208', 'HH-KW 214': 'HS-K-5501214', 'HH-DO 105': 'HS-K-6120105' },
  2: { 'HB-HB 107': 'BM-77-40107', 'HB-HB 118': 'BM-77-40118', 'HH-DO 330': 'BM-81-22330' },
}

/** Numbers of the insurers that write no policies any more. */
export const inactiveInsurers = [6]
