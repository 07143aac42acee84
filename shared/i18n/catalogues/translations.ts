// Written by `npm run generate`.
import type { Translations } from "../messages.ts"

export const desktopTranslations: Translations = {}
