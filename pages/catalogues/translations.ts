// Written by `npm run generate`.
import type { Translations } from "#shared/i18n/messages.ts"

export const appTranslations: Translations = {}
