export { gitHost } from "./gitHost.ts"
