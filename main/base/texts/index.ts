export { setupI18nIPC } from "./setupI18nIPC.ts"
export { translate, type MessageKey, languageChanges } from "./translate.ts"
