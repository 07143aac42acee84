import { useContext } from "react"
import { SivoTextsContext } from "./useUiTranslations.ts"

/** The page's language, in which components write numbers and dates. */
export const useUiLocale = (): string => useContext(SivoTextsContext).locale
