/** What the app itself draws above the main window's page makes way while something modal lies on it. */
export const modalState = { isOpen: false }
