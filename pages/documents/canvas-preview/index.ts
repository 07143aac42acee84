export { hasCanvaPreview } from "./hasCanvaPreview.ts"
export { CanvaPreview } from "./lateCanvaPreview.ts"
