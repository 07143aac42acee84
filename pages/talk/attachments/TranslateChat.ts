/*
 * Names the type of the function that useTranslations returns for "Chat".
 */
import type { useTranslations } from "../../base/i18n/index.ts"

export type TranslateChat = ReturnType<typeof useTranslations<"Chat">>
