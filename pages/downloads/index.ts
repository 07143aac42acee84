export { downloadBlobFile } from "./downloadBlobFile.ts"
