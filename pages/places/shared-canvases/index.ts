export { loadSharedCanvasPage } from "./loadSharedCanvasPage.ts"
export { SharedCanvaLoading } from "./SharedCanvaLoading.tsx"
export { SharedCanvaPage, SharedCanvaRoute } from "./SharedCanvaPage.tsx"
