export {
  APP_PROVIDED_TOOL_LIMITS,
  APP_PROVIDED_TOOL_TRANSPORTS,
  AppProvidedToolSchema,
  AppProvidedToolsCatalogSchema,
  countTools,
  type AppProvidedTool,
  type AppProvidedToolGroup,
  type AppProvidedToolsCatalog
} from "./catalog.ts"
export {
  readAppProvidedToolOutcome,
  type AppProvidedToolOutcome
} from "./AppProvidedToolOutcome.ts"
export { getAppProvidedToolTaskName, listTaskNames, toSafeToolIdentifier } from "./names.ts"
