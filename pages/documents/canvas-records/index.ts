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
  getDecodedWorkbookBase64ByteLength,
  normalizeWorkbookBase64,
  getPresentationPptxBase64,
  getSpreadsheetWorkbookBase64,
  replacePresentationCanvasPptx,
  updateSpreadsheetWorkbookBase64
} from "./folderBytes.ts"
export { extractLanguage, getCanvaContent } from "./getCanvaContent.ts"
export { hashPresentationCanvasContent } from "./hashPresentationCanvasContent.ts"
export {
  getPresentationCanvasLoadState,
  getPresentationDeckTier,
  isPresentationCanvasDownloadOnly
} from "./presentationDeck.ts"
export {
  applyPresentationCanvasFolder,
  applyPresentationCanvasHydration,
  buildingDeckRead,
  fetchPresentationCanvasFolder,
  getCanvasFilesRef,
  presentationCanvasFileRead,
  readBlobAsBase64,
  shouldRetryCanvasFileRead,
  type OnRead
} from "./presentationDeckReads.ts"
export {
  getReactCanvasDirectoryFiles,
  REACT_CANVAS_METADATA_FILE_PATH,
  deleteReactCanvasDirectoryPath,
  renameReactCanvasDirectoryPath,
  updateReactCanvasDirectoryFile
} from "./directory/reactCanvasDirectory.ts"
export { getReactCanvasFolder, isReactCanvasPath } from "./directory/reactCanvasFolder.ts"
