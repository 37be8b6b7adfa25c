/*
 * Checks on German and English sample markup which numbers are read as money.
 */
import { expect, test } from 'vitest'
import { caseField } from './caseFields.ts'
import { amountsNamedIn } from './namedAmounts.ts'

// A bare number counts only from 1000: 3516 stays, the 20 in a cell of its own drops out.
test.each<[string, number[]]>([
  ['Reparatur 3.516,19 €, Wertminderung 350 €, Abzug -20,- Euro.', [3516.19, 350, 20]],
  ['It costs 3516.19. We pay CHF 1’310.– and € 45', [3516.19, 1310, 45]],
  ['<p>3.516,19<br>350,00</p><td>3</td><td>350 <b>zł</b></td>', [3516.19, 350, 350]],
  ['<td>20</td><td>EUR 300</td><td>45 EUR</td><td>20</td>', [300, 45]],
  ['Wir zahlen 3516 oder 1&nbsp;310&nbsp;€.', [3516, 1310]],
  ['On 12.05.2026 and 12/06/2026, 20 days later, 150 km from 20 High Street: 2,5 mm, 100 % and 12.50 %', []],
  ['HH-4102, HH-KW 214, 10-15 Tage', []],
  [`<p>It costs ${caseField('result/repair_gross', 'en')} EUR</p><p>20 days</p>`, []],
])('knows the amounts of money in "%s"', (markup, amounts) => {
  // Order and repeats matter, so 350 stands twice in the third row.
  expect(amountsNamedIn(markup)).toEqual(amounts)
})
