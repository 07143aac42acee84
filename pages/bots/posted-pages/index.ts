export { LatePostedPage } from "./latePostedPage.ts"
