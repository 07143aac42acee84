import { SivoCopyButton } from "../button/SivoCopyButton.tsx"
import { tv, type VariantProps } from "../kit/tv.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { CodeLines } from "./CodeLines.tsx"

const codeSnippetVariants = tv({
  base: "flex min-h-0 flex-col overflow-clip rounded-card-md text-left [direction:ltr]",
  slots: {
    header:
      "flex h-8 shrink-0 items-center justify-between border-b border-default ps-3.5 pe-1 text-ui-xs text-subtle",
    code: "min-h-0 flex-1 overflow-auto text-default [&>code]:block [&>code]:min-w-full [&>code]:[tab-size:4]"
  },
  variants: {
    appearance: {
      default: "bg-card-subtle ring-1 ring-default",
      /** Within something that has an edge of its own. */
      embedded: "rounded-none"
    },
    size: {
      md: { code: "text-code [&>code]:px-3.5 [&>code]:py-3" },
      sm: { code: "text-ui-xs [&>code]:px-3 [&>code]:py-2" }
    },
    wrapLines: {
      true: { code: "[&>code]:wrap-anywhere [&>code]:whitespace-pre-wrap" },
      false: { code: "[&>code]:w-max [&>code]:whitespace-pre" }
    }
  },
  defaultVariants: { appearance: "default", size: "md", wrapLines: false }
})

export interface SivoCodeSnippetProps extends VariantProps<typeof codeSnippetVariants> {
  readonly code: string
  /** As `toCodeSnippetLanguage` gives it. Code of an unknown one has no colours. */
  readonly language?: string | undefined
  readonly hideHeader?: boolean | undefined
  readonly className?: string | undefined
}

/** Code to read, in the colours of its language. */
export function SivoCodeSnippet({
  code,
  language = "text",
  hideHeader = false,
  className,
  ...variants
}: SivoCodeSnippetProps) {
  const t = useUiTranslations("Ui.components.codeSnippet")
  const styles = codeSnippetVariants(variants)
  return (
    <div className={styles.base({ className })}>
      {!hideHeader && (
        <div className={styles.header()}>
          {language}
          <SivoCopyButton text={code} size="xs" aria-label={t("copy")} />
        </div>
      )}
      {/* The keyboard scrolls it too. */}
      <pre tabIndex={0} className={styles.code()}>
        <CodeLines code={code} language={language} />
      </pre>
    </div>
  )
}

/** From the name of a language as people write it. */
export function toCodeSnippetLanguage(name: string): string {
  return name.trim().toLowerCase() || "text"
}
