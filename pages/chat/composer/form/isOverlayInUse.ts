const overlays = ":is([role=dialog], [role=alertdialog], [role=menu], [role=listbox])"

/** Whether the focus is in a menu, a popover or a dialog. Most close when they lose it. */
export const isOverlayInUse = (): boolean => Boolean(document.activeElement?.closest(overlays))
