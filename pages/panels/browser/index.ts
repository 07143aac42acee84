export { browserRenderer } from "./browserRenderer.tsx"
export { BrowserWebLinks } from "./BrowserWebLinks.tsx"
export {
  BrowserViewProvider,
  useBrowserViewRequest,
  useShowBrowserView,
  type BrowserViewRequest
} from "./computer/BrowserViewProvider.tsx"
export { ComputerApiProvider, useComputerApi } from "./computer/ComputerApi.ts"
export {
  ComputerApiError,
  computerErrorCodeOf,
  isComputerRefusal,
  type ComputerCode
} from "./computer/computerErrors.ts"
export { InvalidNetworkPolicy, normalizeDomains } from "./computer/normalizeDomains.ts"
