import { attachCalculator } from '../../components/calculator.ts'
import { configurationData } from '../../model/configurationData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { aidButtonsOf } from './elements.ts'

interface Aid {
  cssClass: string
  /** Of the on-screen keyboard; without one it is the keyboard for text. */
  layout?: 'custom-float' | 'custom-integer'
  /** Decimals of the calculator, for an input that wasn't drawn with its own; without them there is none. */
  precision?: () => number
}

/** The first class that an input has decides: a percentage also has the class of the amounts. */
const aids: Aid[] = [
  { cssClass: 'zidAdExtSelInteger', layout: 'custom-integer', precision: () => 0 },
  { cssClass: 'zidAdExtSelPercentage', layout: 'custom-float', precision: () => 2 },
  { cssClass: 'zidAdExtSelFloat', layout: 'custom-float', precision: () => 2 },
  { cssClass: 'zidAdExtSelCurrency', layout: 'custom-float', precision: () => localizationData.currencyDecimals },
  { cssClass: 'zidAdExtSelTime', layout: 'custom-float', precision: () => vehicleDependentData.timeUnitsCalculator },
  { cssClass: 'zidAdExtSelText' },
  { cssClass: 'zidAdSearchInput' },
]

const inputsWithAid = (element: ParentNode): [HTMLInputElement, Aid][] =>
  [...element.querySelectorAll('input')].flatMap((input) => {
    const aid = aids.find(({ cssClass }) => input.classList.contains(cssClass))
    return aid ? [[input, aid]] : []
  })

/** Gives the inputs of a form an on-screen keyboard, where the configuration asks for it, or else a calculator. */
export function addInputHelpers(element: ParentNode, inTable?: boolean): void {
  if (configurationData.useCalculatorsOnInputFields) addKeyboards(element, inTable)
  else if (!inTable) addCalculators(element)
}

function addKeyboards(element: ParentNode, inTable?: boolean): void {
  const inputs = inputsWithAid(element)
  for (const [input, { layout }] of inputs) {
    if (layout) input.dataset.keyboardLayout = layout
    input.classList.add('virtualKeyboard')
  }
  zavInstance.prepareVirtualKeyboards({ decimalSeparator: localizationData.decimalSeparator })

  for (const button of element.querySelectorAll<HTMLButtonElement>('.btnVirtualKeyboard')) {
    button.classList.replace('btnVirtualKeyboard', 'zidAdBtnVirtualKeyboard')
    if (button.closest('.dataTables_filter, .dt-search')) button.classList.add('zidAdBtnVirtualKeyboardForSearch')
    if (inTable) button.classList.add('zidAdBtnVirtualKeyboardInTable')
    button.tabIndex = -1
  }
  if (!inTable || configurationData.hideCalculatorIcons) return
  for (const [input] of inputs) {
    if (input.classList.contains('zidAdInputTableCell')) input.classList.add('zidAdInputTableCellWithVirtualKeyboard')
    if (input.classList.contains('zidAdInputTableCellWithUnit')) {
      input.classList.add('zidAdInputTableCellWithUnitAndVirtualKeyboard')
    }
  }
}

function addCalculators(element: ParentNode): void {
  for (const [input, { precision }] of inputsWithAid(element)) {
    if (precision) attachCalculator(input, Number(input.dataset.decimals ?? precision()))
  }
}

export function hideKeyboardButton(field: Element): void {
  for (const button of aidButtonsOf(field)) button.hidden = true
}

export { updateInputHelpers } from './elements.ts'
