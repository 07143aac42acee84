export { gitHost } from "./gitHost.ts"
export { isOutside } from "./isOutside.ts"
