export {
  createReactCanvasDirectoryFile,
  deleteReactCanvasDirectoryPath,
  getReactCanvasDirectoryFiles,
  REACT_CANVAS_METADATA_FILE_PATH,
  renameReactCanvasDirectoryPath,
  updateReactCanvasDirectoryFile
} from "./reactCanvasDirectory.ts"
export {
  getReactCanvasFolder,
  isReactCanvasPath,
  normalizeReactCanvasFolder,
  normalizeReactCanvasPath
} from "./reactCanvasFolder.ts"
