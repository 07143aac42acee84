// No colour of the app: the frame must not be taken for a part of the page.
export const SELECTION_HIGHLIGHT_COLOR = "rgb(255 0 128)"
export const SELECTION_HIGHLIGHT_FILL = "rgb(255 0 128 / 0.08)"
