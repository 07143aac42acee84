import type { ReactNode } from "react"
import english from "../../catalogues/en.ts"
import { TranslationProvider } from "./TranslationProvider.tsx"

/**
 * All texts at once, without asking for the user's language: for page tests, the gallery, and what
 * stands where no language could load. "ar" has English texts too, written from the right.
 */
export function EnglishTexts({
  locale = "en",
  children
}: {
  readonly locale?: "en" | "ar"
  readonly children?: ReactNode
}) {
  return (
    <TranslationProvider locale={locale} messages={english}>
      {children}
    </TranslationProvider>
  )
}
