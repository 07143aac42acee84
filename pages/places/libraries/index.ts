// All of it comes with the first page of libraries that somebody opens.
export { CrawlerConfigLoading } from "./crawler/CrawlerConfigLoading.tsx"
export { CrawlerConfigRoute } from "./crawler/CrawlerConfigRoute.tsx"
export { LibrariesRoute } from "./list/LibrariesRoute.tsx"
export { sendUnsavedLibraryTexts } from "./page/libraryDrafts.ts"
export { loadLibraryPage } from "./page/loadLibraryPage.ts"
export { LibraryRoute } from "./page/LibraryRoute.tsx"
