const overlays = ":is([role=dialog], [role=alertdialog], [role=menu], [role=listbox])"
const fields = ":is(input, textarea, [contenteditable=true])"

/** Whether the focus is in a menu, a popover or a dialog. Most close when they lose it. */
export const isOverlayInUse = (): boolean => Boolean(document.activeElement?.closest(overlays))

/** Whether somebody writes elsewhere, such as a title. */
export const isFieldInUse = (): boolean => Boolean(document.activeElement?.matches(fields))
