/** The dialog, sheet or drawer that keeps everything around it out of reach. */
export const findOpenModal = (): Element | null =>
  document.querySelector("[data-sivo-modal][data-state=open]")
