/** What the fields of a case offer: code, English and German text, in display order. */
type Entry = readonly [code: string, english: string, german: string]

/**
 * Seven lists below, from vehicle_condition to vehicle_state_zav, point to this one array. An
 * entry added here appears in each of them, and a change made to the array at run time would show
 * in all seven. The codes run from best to worst, and vehicle_types and tire_manufacturers use '1'
 * to '4' as well, so a stored code means something only together with the name of its list.
 */
const conditions: Entry[] = [
  ['1', 'Very good', 'Sehr gut'],
  ['2', 'Good', 'Gut'],
  ['3', 'Fair', 'Befriedigend'],
  ['4', 'Poor', 'Mangelhaft'],
]

/**
 * These three entries stand alone as claim_type_gdv and open claim_types, which adds 40, 50 and 60
 * and so has six. An edit here reaches both lists. The spread copies the entries once, when the
 * module loads, so an entry pushed into claim_type_gdv later would not appear in claim_types. Both
 * lists have to keep the same codes for these three kinds if a claim is to be found in either.
 */
const insuranceClaims: Entry[] = [
  ['10', 'Third-party liability', 'Haftpflicht'],
  ['20', 'Comprehensive', 'Vollkasko'],
  ['30', 'Partial cover', 'Teilkasko'],
]

/**
 * The key is the name of the field that offers the list. Since the type accepts any string as a
 * key, a misspelt name compiles and yields undefined at run time. Codes are unique within a list
 * but not across lists: 'NONE' means no emissions in emission_type, no total loss in
 * total_loss_assessment and tax-neutral in tax_types. All three places of an entry are strings, so
 * the compiler does not notice when the English and German texts are swapped. The arrays used here
 * have to be declared above, because this literal reads them while the module loads.
 */
export const optionLists: Record<string, Entry[]> = {
  claim_types: [
    ...insuranceClaims,
    ['40', 'Vehicle valuation', 'Fahrzeugbewertung'],
    ['50', 'Lease return', 'Leasingrückgabe'],
    ['60', 'Evidence only', 'Beweissicherung'],
  ],
  claim_type_gdv: insuranceClaims,
  damage_division_gdv: [
    ['01', 'Motor liability', 'Kraftfahrzeug-Haftpflicht'],
    ['02', 'Motor own damage', 'Kraftfahrzeug-Kasko'],
    ['03', 'General liability', 'Allgemeine Haftpflicht'],
  ],
  ordered_by: [
    ['OWNER', 'Vehicle owner', 'Fahrzeughalter'],
    ['INSURANCE', 'Insurance company', 'Versicherung'],
    ['BODYSHOP', 'Body shop', 'Werkstatt'],
    ['LAWYER', 'Lawyer', 'Rechtsanwalt'],
    ['LEASING', 'Leasing company', 'Leasinggesellschaft'],
  ],
  case_identifiers: [
    ['7f4f6d1e-2f0c-4a63-9a7c-3d7b5c0c1a01', 'Hail', 'Hagel'],
    ['7f4f6d1e-2f0c-4a63-9a7c-3d7b5c0c1a02', 'Fleet', 'Flotte'],
    ['7f4f6d1e-2f0c-4a63-9a7c-3d7b5c0c1a03', 'Urgent', 'Eilig'],
  ],
  contact_tags: [
    ['REGULAR', 'Regular customer', 'Stammkunde'],
    ['CALL', 'Call before visiting', 'Vor Besuch anrufen'],
    ['LAWYER', 'Represented by a lawyer', 'Anwaltlich vertreten'],
  ],
  origin: [
    ['PHONE', 'Telephone', 'Telefon'],
    ['EMAIL', 'E-mail', 'E-Mail'],
    ['PORTAL', 'Insurance portal', 'Versicherungsportal'],
    ['VISIT', 'Personal visit', 'Persönlich'],
  ],
  document_checklist: [
    ['REGISTRATION', 'Registration document', 'Fahrzeugschein'],
    ['ASSIGNMENT', 'Assignment declaration', 'Abtretungserklärung'],
    ['PHOTOS', 'Photos', 'Fotos'],
    ['SERVICE_BOOK', 'Service book', 'Serviceheft'],
  ],

  image_descriptions: [
    ['FRONT_LEFT', 'Front left', 'Vorn links'],
    ['FRONT_RIGHT', 'Front right', 'Vorn rechts'],
    ['REAR_LEFT', 'Rear left', 'Hinten links'],
    ['REAR_RIGHT', 'Rear right', 'Hinten rechts'],
    ['DAMAGE', 'Damage', 'Schaden'],
    ['DAMAGE_DETAIL', 'Damage in detail', 'Schaden im Detail'],
    ['VIN', 'Vehicle identification number', 'FIN'],
    ['MILEAGE', 'Mileage reading', 'Laufleistung'],
    ['INTERIOR', 'Interior', 'Innenraum'],
    ['TYRES', 'Tyres', 'Reifen'],
  ],

  inspection_attendees: [
    ['OWNER', 'Vehicle owner', 'Fahrzeughalter'],
    ['DRIVER', 'Driver', 'Fahrer'],
    ['BODYSHOP', 'Body shop', 'Werkstatt'],
    ['INSURANCE', 'Insurance company', 'Versicherung'],
    ['NOBODY', 'Nobody else', 'Niemand weiter'],
  ],
  inspected_by: [
    ['ASSESSOR', 'Assessor', 'Sachverständiger'],
    ['BODYSHOP', 'Body shop', 'Werkstatt'],
    ['PHOTOS', 'By photos', 'Anhand von Fotos'],
  ],
  inspection_state: [
    ['ASSEMBLED', 'Assembled', 'Zusammengebaut'],
    ['DISMANTLED', 'Partly dismantled', 'Teilzerlegt'],
    ['REPAIRED', 'Repaired', 'Repariert'],
    ['ON_LIFT', 'On a lift', 'Auf der Hebebühne'],
  ],
  inspection_condition: [
    ['CLEAN', 'Clean', 'Sauber'],
    ['DIRTY', 'Dirty', 'Verschmutzt'],
    ['WET', 'Wet', 'Nass'],
    ['DARK', 'Poor light', 'Schlechtes Licht'],
  ],

  fuel_type: [
    ['PETROL', 'Petrol', 'Benzin'],
    ['DIESEL', 'Diesel', 'Diesel'],
    ['ELECTRIC', 'Electric', 'Elektro'],
    ['HYBRID_PETROL', 'Hybrid (petrol)', 'Hybrid (Benzin)'],
    ['HYBRID_DIESEL', 'Hybrid (diesel)', 'Hybrid (Diesel)'],
    ['LPG', 'LPG', 'Autogas (LPG)'],
    ['CNG', 'Natural gas (CNG)', 'Erdgas (CNG)'],
    ['HYDROGEN', 'Hydrogen', 'Wasserstoff'],
  ],
  engine_type: [
    ['INLINE', 'In-line engine', 'Reihenmotor'],
    ['V', 'V engine', 'V-Motor'],
    ['BOXER', 'Boxer engine', 'Boxermotor'],
    ['ELECTRIC', 'Electric motor', 'Elektromotor'],
  ],
  emission_type: [
    ['EURO4', 'Euro 4', 'Euro 4'],
    ['EURO5', 'Euro 5', 'Euro 5'],
    ['EURO6', 'Euro 6', 'Euro 6'],
    ['EURO6D', 'Euro 6d', 'Euro 6d'],
    ['NONE', 'No emissions', 'Emissionsfrei'],
  ],
  power_unit: [
    ['kW', 'kW', 'kW'],
    ['PS', 'hp', 'PS'],
  ],
  vehicle_types: [
    ['1', 'Car', 'Pkw'],
    ['2', 'Van', 'Transporter'],
    ['3', 'Motorcycle', 'Motorrad'],
    ['4', 'Lorry', 'Lkw'],
  ],
  vehicle_colors: [
    ['BLACK', 'Black', 'Schwarz'],
    ['WHITE', 'White', 'Weiß'],
    ['SILVER', 'Silver', 'Silber'],
    ['GREY', 'Grey', 'Grau'],
    ['BLUE', 'Blue', 'Blau'],
    ['RED', 'Red', 'Rot'],
    ['GREEN', 'Green', 'Grün'],
    ['YELLOW', 'Yellow', 'Gelb'],
    ['ORANGE', 'Orange', 'Orange'],
    ['BROWN', 'Brown', 'Braun'],
    ['BEIGE', 'Beige', 'Beige'],
  ],
  vehicle_condition: conditions,
  vehicle_state_general: conditions,
  vehicle_state_chassis: conditions,
  vehicle_state_body: conditions,
  vehicle_state_paint: conditions,
  vehicle_state_interior: conditions,
  vehicle_state_zav: conditions,
  roadworthiness: [
    ['YES', 'Fit to drive and roadworthy', 'Fahrbereit und verkehrssicher'],
    ['MAKESHIFT', 'Roadworthy after a makeshift repair', 'Nach Notreparatur verkehrssicher'],
    ['NOT_SAFE', 'Fit to drive, not roadworthy', 'Fahrbereit, nicht verkehrssicher'],
    ['NO', 'Not fit to drive', 'Nicht fahrbereit'],
  ],
  spare_wheel: [
    ['spare_wheel', 'Spare wheel', 'Reserverad'],
    ['compact_spare_wheel', 'Compact spare wheel', 'Notrad'],
    ['repair_kit', 'Repair kit', 'Reparaturset'],
  ],
  tire_manufacturers: [
    ['1', 'Nordgrip', 'Nordgrip'],
    ['2', 'Rollano', 'Rollano'],
    ['3', 'Terravia', 'Terravia'],
    ['4', 'Other', 'Andere'],
  ],
  additional_equipment: [
    ['TOWBAR', 'Tow bar', 'Anhängerkupplung'],
    ['ROOF_RACK', 'Roof rack', 'Dachträger'],
    ['WINTER_WHEELS', 'Winter wheels', 'Winterräder'],
    ['CHILD_SEAT', 'Child seat', 'Kindersitz'],
  ],
  mileage_unit: [
    ['km', 'km', 'km'],
    ['mi', 'miles', 'Meilen'],
  ],
  mileage_source: [
    ['read', 'Read', 'Abgelesen'],
    ['specified', 'Stated', 'Angegeben'],
    ['estimated', 'Estimated', 'Geschätzt'],
  ],

  total_loss_assessment: [
    ['NONE', 'No total loss', 'Kein Totalschaden'],
    ['ECONOMIC', 'Economic total loss', 'Wirtschaftlicher Totalschaden'],
    ['TECHNICAL', 'Technical total loss', 'Technischer Totalschaden'],
  ],
  accident_damage: [
    ['NONE', 'Free of accidents', 'Unfallfrei'],
    ['REPAIRED', 'Repaired accident damage', 'Reparierter Unfallschaden'],
    ['UNREPAIRED', 'Unrepaired accident damage', 'Unreparierter Unfallschaden'],
  ],
  state_assessment_valuation_values: [
    ['FULL', 'Full reduction', 'Voller Abzug'],
    ['PARTIAL', 'Partial reduction', 'Teilweiser Abzug'],
    ['NONE', 'None, losses of value are only stated', 'Keiner, Minderwerte werden nur genannt'],
  ],
  decrease_type: [
    ['LINEAR', 'Straight-line', 'Linear'],
    ['DEGRESSIVE', 'Declining', 'Degressiv'],
    ['NONE', 'No loss of value', 'Kein Wertverlust'],
  ],
  valuation_types: [
    ['REPLACEMENT', 'Replacement value', 'Wiederbeschaffungswert'],
    ['MARKET', 'Market value', 'Marktwert'],
    ['DEALER', 'Dealer purchase value', 'Händlereinkaufswert'],
  ],
  tax_types: [
    ['STANDARD', 'Standard taxation', 'Regelbesteuert'],
    ['MARGIN', 'Margin scheme', 'Differenzbesteuert'],
    ['NONE', 'Tax-neutral', 'Steuerneutral'],
  ],
  marketvalue_ctc_prio_type: [
    ['DISTANCE', 'Nearest first', 'Nächste zuerst'],
    ['PRICE', 'Cheapest first', 'Günstigste zuerst'],
  ],
  marketvalue_ctc_max_number_nationwide_results: numbers(5, 10, 20),
  marketvalue_ctc_max_number_regional_results: numbers(3, 5, 10),
  marketvalue_ctc_body_type: [
    ['SALOON', 'Saloon', 'Limousine'],
    ['ESTATE', 'Estate car', 'Kombi'],
    ['HATCHBACK', 'Hatchback', 'Schrägheck'],
    ['SUV', 'SUV', 'SUV'],
  ],
  salvage_buyer_groups: [
    ['REGIONAL', 'Regional buyers', 'Regionale Aufkäufer'],
    ['NATIONAL', 'Buyers nationwide', 'Bundesweite Aufkäufer'],
  ],
  salvage_cv_insurance: [
    ['501', 'Hafenstern Versicherung', 'Hafenstern Versicherung'],
    ['502', 'Birkental VVaG', 'Birkental VVaG'],
    ['503', 'Seeadler Direkt', 'Seeadler Direkt'],
  ],
}

/**
 * Makes a list for a field whose choices are plain amounts, where the number serves as the code
 * and as both texts. numbers(5, 10, 20) gives three entries, the first being '5', '5', '5'.
 * Arguments keep their order and repeats stay, so the caller passes them unique and in display
 * order; without arguments the list is empty. It has to remain a function declaration: optionLists
 * calls it further up while the module loads, and a const arrow function in this place would not
 * be initialised yet.
 */
function numbers(...values: number[]): Entry[] {
  // The declared return type makes the compiler check each literal as a tuple of three; without it
  // the result would be string[][], which does not fit optionLists. String adds no grouping and
  // writes a decimal point, so 2.5 would read '2.5' in the German text too.
  return values.map((value) => [String(value), String(value), String(value)])
}

/** Codes whose names every runtime knows in all languages. */
export const countries =
  'DE AT CH BE BG CZ DK EE ES FI FR GB GR HR HU IE IT LI LT LU LV NL NO PL PT RO RS RU SE SI SK TR UA'.split(' ')
/**
 * These are language codes in lower case, unlike the country codes above: 'uk' is Ukrainian, while
 * the United Kingdom is 'GB' there. The list is wider than the two languages in which an Entry has
 * texts, so names for these codes cannot come from optionLists.
 */
export const signingLanguages = ['de', 'en', 'fr', 'hu', 'ru', 'uk']

/**
 * The order matters where a client has several offices: headOfficeOf takes the first match, so
 * 'nordlicht' gets Hamburg and not Bremen, and a client without an entry gets undefined. Each
 * clientId repeats an id from clients in users.ts, and the country agrees with that client's
 * locale; both are plain strings, so nothing but care keeps them in step. Tell offices apart by
 * id, since the name 'Hamburg' occurs under two clients. Postcodes are text, with five digits in
 * Germany and Italy and four in Austria and Switzerland.
 */
export const offices = [
  {
    id: 'office-hamburg',
    officeName: 'Hamburg',
    officeCode: 'HH',
    clientId: 'nordlicht',
    address: { street: 'Hafenstraße 12', zip: '20457', city: 'Hamburg', country: 'DE' },
  },
  {
    id: 'office-bremen',
    officeName: 'Bremen',
    officeCode: 'HB',
    clientId: 'nordlicht',
    address: { street: 'Am Wall 80', zip: '28195', city: 'Bremen', country: 'DE' },
  },
  {
    id: 'office-wien',
    officeName: 'Wien',
    officeCode: 'W',
    clientId: 'alpenblick',
    address: { street: 'Gürtelgasse 5', zip: '1060', city: 'Wien', country: 'AT' },
  },
  {
    id: 'office-hahn',
    officeName: 'Hamburg-Eidelstedt',
    officeCode: 'KH',
    clientId: 'karosserie-hahn',
    address: { street: 'Gewerbering 18', zip: '22525', city: 'Hamburg', country: 'DE' },
  },
  {
    id: 'office-brenna',
    officeName: 'Hamburg',
    officeCode: 'BR',
    clientId: 'brenna',
    address: { street: 'Brooktorkai 4', zip: '20457', city: 'Hamburg', country: 'DE' },
  },
  {
    id: 'office-biel',
    officeName: 'Biel',
    officeCode: 'BI',
    clientId: 'seeland',
    address: { street: 'Uferweg 9', zip: '2502', city: 'Biel', country: 'CH' },
  },
  {
    id: 'office-bozen',
    officeName: 'Bozen',
    officeCode: 'BZ',
    clientId: 'periti-adige',
    address: { street: 'Via dei Meli 21', zip: '39100', city: 'Bolzano', country: 'IT' },
  },
]

/** It stands where the company does. */
export const headOfficeOf = (client: string) => offices.find(({ clientId }) => clientId === client)
