export { makeBrowserHost, type BrowserHostOptions } from "./makeBrowserHost.ts"
export {
  createBrowserViewAdapter,
  type BrowserViewAdapterOptions
} from "./view/createBrowserViewAdapter.ts"
