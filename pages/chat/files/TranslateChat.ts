/*
 * The type of the translate function for the "Chat" namespace.
 */
import type { useTranslations } from "../../i18n/index.ts"

export type TranslateChat = ReturnType<typeof useTranslations<"Chat">>
