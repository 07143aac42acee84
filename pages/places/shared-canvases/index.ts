export { loadSharedCanvasPage } from "./loadSharedCanvasPage.ts"
export { SharedCanvaLoading } from "./SharedCanvaLoading.tsx"
export { SharedCanvaPage } from "./SharedCanvaPage.tsx"
