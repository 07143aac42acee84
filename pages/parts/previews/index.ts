export { choosePreview } from "./choosePreview.tsx"
export { PreviewFallbackButton } from "./kit/PreviewFallbackButton.tsx"
export { DocumentFolder } from "./markdown/DocumentFolder.tsx"
export { MarkdownPicture } from "./markdown/MarkdownPicture.tsx"
export {
  PressedDocumentLink,
  type PressedDocumentLinkProps
} from "./markdown/PressedDocumentLink.tsx"
export { PreviewWebLinkContext } from "./markdown/PreviewLinks.ts"
export { initialViewOf } from "./outcome/initialViewOf.ts"
export type { PreviewOutcome, TableLimits } from "./outcome/PreviewOutcome.ts"
export { usePreviewOutcome } from "./outcome/usePreviewOutcome.ts"
export type { BytesPreviewProps, TextPreviewProps } from "./PreviewProps.ts"
export { chooseDelimiter } from "./table/chooseDelimiter.ts"
export { measureColumns } from "./table/measureColumns.ts"
export { parseDelimited, readDelimitedRows } from "./table/parseDelimited.ts"
export { Spacer } from "./table/Spacer.tsx"
export { TruncationBar } from "./table/TruncationBar.tsx"
export { useRowsInView } from "./table/useRowsInView.ts"
