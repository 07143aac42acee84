/**
 * Fixed entry paths that `CanvasFolder.ts` checks folders against, and the media types of two
 * Office formats.
 */
export const REACT_CANVAS_ENTRY_FILE_PATH = "index.js"
export const PRESENTATION_CANVAS_ENTRY_POINT = "presentation.pptx"

export const PRESENTATION_PPTX_MEDIA_TYPE =
  "application/vnd.openxmlformats-officedocument.presentationml.presentation"
export const SPREADSHEET_WORKBOOK_MEDIA_TYPE =
  "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet"
