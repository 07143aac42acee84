export { setupI18nIPC } from "./setupI18nIPC.ts"
export { getLanguage, translate, type MessageKey, languageChanges } from "./translate.ts"
