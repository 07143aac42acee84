const dialogsAndLists = "[role=dialog], [role=alertdialog], [role=menu], [role=listbox]"
/** In a narrow window it lies over the page. */
const sidebar = "[data-mobile] [data-sidebar=sidebar]"
const fields = ":is(input, textarea, [contenteditable=true])"

/** Whether the focus is in a menu, a popover or a dialog. Most close when they lose it. */
export const isOverlayInUse = (): boolean =>
  Boolean(document.activeElement?.closest(`${dialogsAndLists}, ${sidebar}`))

/** Whether somebody writes elsewhere, such as a title. */
export const isFieldInUse = (): boolean => Boolean(document.activeElement?.matches(fields))
