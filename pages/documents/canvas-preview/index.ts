export type { CanvaPreviewProps } from "./CanvaPreview.tsx"
export { hasCanvaPreview } from "./hasCanvaPreview.ts"
export { CanvaPreview } from "./lateCanvaPreview.ts"
