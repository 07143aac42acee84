export { followNamedRenderer, readNamedRenderer } from "./namedRenderer.ts"
export { serveCanvasRenderer } from "./serveCanvasRenderer.ts"
