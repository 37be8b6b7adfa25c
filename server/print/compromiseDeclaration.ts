/** What owner and insurer have agreed on, for both to sign. */
import type { Content } from 'pdfmake'
import { formatted } from '../calculation/reportTables.ts'
import { sayIn } from '../language.ts'
import { deductibleOf } from '../offlineService/deductible.ts'
import { facts, paragraph } from '../pdf/blocks.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'

const signature = (name: string): Content => ({ text: `${'_'.repeat(36)}\n${name}`, lineHeight: 1.3 })

function content({ contract, costs, language }: PrintJob): Content[] {
  const say = sayIn(language)
  const { policyNumber, commitmentToPay, flatRateNet, flatRateGross } = contract.insurance
  const deductible = deductibleOf(contract)
  const money = (amount: number | undefined) =>
    amount === undefined ? undefined : `${formatted(amount, language, costs.currency)} ${costs.currency}`
  const share =
    deductible?.percent === undefined ? undefined : `${formatted(deductible.percent, language, costs.currency)} %`
  return [
    paragraph(
      say(
        'Owner and insurer agree to settle the damage to this vehicle on the following terms.',
        'Halter und Versicherung vereinbaren, den Schaden an diesem Fahrzeug zu den folgenden Bedingungen zu regulieren.',
      ),
    ),
    facts([
      [say('Policy number', 'Versicherungsschein-Nr.'), policyNumber],
      [say('Repair cost with tax', 'Reparaturkosten mit MwSt.'), costs.lines.length > 0 ? money(costs.gross) : null],
      [say('Commitment to pay', 'Kostenübernahme'), money(commitmentToPay)],
      [say('Flat rate without VAT', 'Pauschale ohne MwSt.'), money(flatRateNet)],
      [say('Flat rate with VAT', 'Pauschale mit MwSt.'), money(flatRateGross)],
      [say('Excess', 'Selbstbeteiligung'), share ?? money(deductible?.amount)],
    ]),
    {
      columns: [signature(say('Date, owner', 'Datum, Halter')), signature(say('Date, insurer', 'Datum, Versicherung'))],
      marginTop: 48,
    },
  ]
}

export const CompromiseDeclarationPP: PrintProduct = {
  lnr: 56,
  title: { en: 'Settlement declaration', de: 'Vergleichserklärung' },
  acts: ['CompromiseDeclarationPrintAct'],
  content,
}
