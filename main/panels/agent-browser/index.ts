export { BrowserAccount } from "./BrowserAccount.ts"
export { makeBrowserAdapter, type BrowserServices } from "./makeBrowserAdapter.ts"
export { makeBrowserHost } from "./makeBrowserHost.ts"
