export { gitRenderer } from "./gitRenderer.tsx"
