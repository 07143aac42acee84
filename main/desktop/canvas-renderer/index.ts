export { CANVAS_RENDERER_HOSTS, serveCanvasRenderer } from "./serveCanvasRenderer.ts"
