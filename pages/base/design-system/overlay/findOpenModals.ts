/** Dialogs, sheets and drawers that keep everything around them out of reach. */
export const findOpenModals = (): NodeListOf<Element> =>
  document.querySelectorAll("[data-sivo-modal][data-state=open]")
