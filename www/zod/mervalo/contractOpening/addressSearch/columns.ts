/** What the search asks for and what it lists: of an insurer, or of anybody else. */
import type { GridColumn } from '../../../global/widgets/gridTypes.ts'
import { message } from '../../../global/zavInstance.ts'
import type { AddressRow } from '../records.ts'

/**
 * One search field. The same record names the input and the request parameter, supplies the text
 * to start with and, for the names, also a column of the result.
 */
export interface Criterion {
  id: string
  /** Of the request. */
  parameter: string
  label: string
  className: string
  /** Reads a found row as well as the panel. */
  textOf(address: AddressRow): string
}

/**
 * Equal translations are shown once: two names that both read 'Name' give 'Name', not 'Name /
 * Name'.
 */
const label = (...names: string[]): string =>
  [...new Set(names.map((name) => message(`vehicleRepair.lbl.${name}`)))].join(' / ')

/**
 * Skips empty texts as well as missing ones, so a post office box shows where the street is ''.
 */
const firstOf =
  (...members: string[]) =>
  (address: AddressRow): string =>
    members.map((member) => address[member]).find(Boolean) ?? ''

/**
 * The address type picks the member. A company's `txtName1` thus lands in the same column as a
 * person's `txtFirstName`.
 */
const nameOf =
  (person: string, company: string) =>
  (address: AddressRow): string =>
    address[address.cboTitle === 'titleCompany' ? company : person] ?? ''

/**
 * 'FirstName' gives the id `txtSearchFirstName` and the parameter `firstName`, which is also the
 * class unless another is passed.
 */
const criterion = (name: string, text: string, textOf: Criterion['textOf'], className?: string): Criterion => {
  const parameter = name[0]!.toLowerCase() + name.slice(1)
  return { id: `txtSearch${name}`, parameter, label: text, textOf, className: className ?? parameter }
}

/**
 * An insurer's two address additions travel as `firstName` and `lastName`; only their classes
 * differ from those parameters.
 */
const namesOf = (isInsurance: boolean): Criterion[] =>
  isInsurance
    ? [
        criterion('InsuranceName', label('insurance'), firstOf('txtInsuranceName')),
        criterion('FirstName', label('addressAddition'), firstOf('txtAddressAddition1'), 'addressAddition1'),
        criterion('LastName', label('addressAddition'), firstOf('txtAddressAddition2'), 'addressAddition2'),
      ]
    : [
        criterion('FirstName', label('firstName', 'name1'), nameOf('txtFirstName', 'txtName1')),
        criterion('LastName', label('lastName', 'name2'), nameOf('txtLastName', 'txtName2')),
      ]

/**
 * The order counts: the dialog puts the cursor into the first field and matches texts to criteria
 * by index.
 */
export const criteriaOf = (isInsurance: boolean): Criterion[] => [
  ...namesOf(isInsurance),
  criterion('City', label('city'), firstOf('txtCity')),
  criterion('Zip', label('zip'), firstOf('txtZip')),
]

/** Without a member of its own a column is sorted by what it shows, so companies stand among the persons. */
const column = (title: string, textOf: Criterion['textOf'], className = ''): GridColumn<AddressRow> => ({
  title,
  className: `dt-center ${className}`.trim(),
  render: (_data, _purpose, row) => textOf(row),
})

/**
 * The name columns come first, and the dialog sorts by the first of them.
 */
export const columnsOf = (isInsurance: boolean): GridColumn<AddressRow>[] => [
  ...namesOf(isInsurance).map(({ label: title, textOf, className }) => column(title, textOf, className)),
  column(label('street', 'poBoxCheckbox'), firstOf('txtStreet1', 'txtPOBox')),
  column(`${label('city', 'poBoxCheckbox')} ${label('city')}`, firstOf('txtCity', 'txtCityPOBox')),
  column(label('zip'), firstOf('txtZip', 'txtZipPOBox')),
  column(label('phone'), firstOf('txtPhone'), 'phoneNr'),
  column(label('email'), firstOf('txtEmail'), 'email'),
]
