export {
  getAction,
  getHighlightActions,
  getQuickActions,
  type CanvasAction
} from "./canvasActions.ts"
export { findCorrections } from "./findCorrections.ts"
export {
  decodeWorkbookBase64,
  decodeWorkbookBase64BlobBytes,
  encodeWorkbookBase64,
  getBase64DecodedByteLength,
  getDecodedWorkbookBase64ByteLength,
  getPresentationPptxBase64,
  getSpreadsheetWorkbookBase64,
  normalizeWorkbookBase64,
  replacePresentationCanvasPptx,
  updateSpreadsheetWorkbookBase64
} from "./folderBytes.ts"
export {
  extractLanguage,
  getCanvaContent,
  getCanvasLanguage,
  type CanvaContent
} from "./getCanvaContent.ts"
export { hashPresentationCanvasContent } from "./hashPresentationCanvasContent.ts"
export {
  getPresentationCanvasLoadState,
  getPresentationDeckTier,
  isPresentationCanvasDownloadOnly,
  type PresentationDeckTier,
  type PresentationLoadState
} from "./presentationDeck.ts"
export {
  applyPresentationCanvasFolder,
  applyPresentationCanvasHydration,
  fetchPresentationCanvasFolder,
  getCanvasFilesRef,
  presentationCanvasFileRead,
  readBlobAsBase64,
  shouldRetryCanvasFileRead,
  type DeckRead,
  type DeckReference,
  type OnRead
} from "./presentationDeckReads.ts"
