export { DocumentDrops, type NameResult, type TargetFolder } from "./drops/DocumentDrops.ts"
export { dropEntriesOf, MAX_UPLOAD_FILES, toDropEntries } from "./drops/DroppedTree.ts"
export { folderNameError, parentOf } from "./drops/names.ts"
export { isLastingNotice, type DocumentsNotice } from "./drops/notices.ts"
export { useDocumentDrops } from "./drops/useDocumentDrops.ts"
export { editabilityOf, toEditableSource } from "./editing/editability.ts"
export {
  DocumentGone,
  forgetBotDraft,
  keptBotDocuments,
  openDocumentDraft,
  openInstructionsDraft,
  sendLeftBotDocuments,
  showBotDraft,
  toDate
} from "./editing/botDrafts.ts"
export { DocumentFinder } from "./listing/DocumentFinder.ts"
export { findFolderPath, toFolderTree, type Folder } from "./listing/folderTree.ts"
export { pathBeside } from "./listing/pathBeside.ts"
export {
  findFolder,
  PROJECTS_FOLDER,
  toFileNameParts,
  type FolderStep,
  type Place
} from "./listing/paths.ts"
export {
  tabRowsOf,
  toDocumentChange,
  toListedDocument,
  type ListedDocument,
  type RowView
} from "./listing/rows.ts"
export { useMarkDocumentSeen } from "./listing/seenDocuments.ts"
export { useDocuments, type DocumentsView } from "./listing/useDocuments.ts"
export { useDocumentsCopy } from "./listing/useDocumentsCopy.ts"
export { blockPositionsIn, movedBy, type BlockPosition } from "./open/blockPositions.ts"
export { findMovedDocument, useFollowDocument } from "./open/documentMoves.ts"
export { ENGAGED_ATTRIBUTE, isHeld, newVersionActionOf } from "./open/newVersion.ts"
export { useBlobUrl, type BlobContent } from "./open/useBlobUrl.ts"
export { useOpenDocument, type OpenDocument } from "./open/useOpenDocument.ts"
