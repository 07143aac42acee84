export { getAppProvidedToolsApi, type AppProvidedToolsApi } from "./getAppProvidedToolsApi.ts"
export {
  getAppProvidedToolSources,
  type AppProvidedToolSources,
  type ChatWithTools
} from "./getAppProvidedToolSources.ts"
export { isToolOfQuorvelApp, type OpenQuorvelApp } from "./getQuorvelAppToolsApi.ts"
export { useChatAppProvidedToolsApi } from "./useChatAppProvidedToolsApi.ts"
