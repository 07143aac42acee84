export { loadLibraryPage } from "./loadLibraryPage.ts"
export { libraryProjectRead, libraryRead } from "./reads.ts"
export { CrawlerConfigLoading } from "./CrawlerConfigLoading.tsx"
