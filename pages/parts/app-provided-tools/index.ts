export type { AppProvidedToolsApi } from "./getAppProvidedToolsApi.ts"
export { isToolOfQuorvelApp } from "./getQuorvelAppToolsApi.ts"
export { useChatAppProvidedToolsApi } from "./useChatAppProvidedToolsApi.ts"
