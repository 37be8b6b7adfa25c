/**
 * The component name shared by the final save of an outside flow and the Italian times dialog.
 */
export const PAGE_COMPONENT = 'zaziduvarureriv.graphicalPartSelectionPage'
