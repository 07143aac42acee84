export { type ArchiveLimits, checkArchiveLimits } from "./archive/checkArchiveLimits.ts"
export { isXlsxRefusal, XlsxRefusalError } from "./XlsxRefusalError.ts"
