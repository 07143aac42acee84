export { openAfterFirstPage } from "./openAfterFirstPage.ts"
