export { isInsideFolder } from "./isInsideFolder.ts"
