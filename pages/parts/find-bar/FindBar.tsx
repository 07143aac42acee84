import { useEffect, useRef, useState, type KeyboardEvent } from "react"
import type { FindBarEvent } from "#shared/desktop/find-bar/rpc.ts"
import { SivoButton, SivoInput, type SivoButtonProps } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { findBarKey } from "./findBarKey.ts"
import { IconClose, IconNext, IconPrevious } from "./icons.tsx"

/** What the bar searches in. */
export interface FindBarHost {
  readonly subscribe: (listener: (event: FindBarEvent) => void) => () => void
  /** The next match, or the first of another text. An empty text ends the search. */
  readonly find: (text: string, isBackwards: boolean) => void
  readonly close: () => void
}

type Found = Omit<Extract<FindBarEvent, { readonly _tag: "Found" }>, "_tag">

/** Long pages take their time, and the first letters find everything. */
const TYPING_DELAY_MS = 150

const isMac = navigator.platform.startsWith("Mac")

export interface FindBarProps {
  /** The same object each time. */
  readonly host: FindBarHost
}

/** A field for the text, where it was found, and the way from match to match. */
export function FindBar({ host }: FindBarProps) {
  const t = useTranslations("findBar")
  const fieldRef = useRef<HTMLInputElement>(null)
  const typing = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [query, setQuery] = useState("")
  const [result, setResult] = useState<Found | null>(null)

  useEffect(() => {
    fieldRef.current?.focus()
    const stop = host.subscribe((event) => {
      const { _tag: what } = event
      if (what === "Shown") {
        fieldRef.current?.focus()
        fieldRef.current?.select()
      } else if ("matches" in event) {
        const { activeMatchOrdinal, matches } = event
        setResult({ activeMatchOrdinal, matches })
      } else {
        clearTimeout(typing.current)
        setQuery("")
        setResult(null)
      }
    })
    return () => {
      stop()
      clearTimeout(typing.current)
    }
  }, [host])

  const type = (text: string): void => {
    setQuery(text)
    if (text === "") setResult(null)
    clearTimeout(typing.current)
    typing.current = setTimeout(() => host.find(text, false), TYPING_DELAY_MS)
  }
  const step = (isBackwards: boolean): void => {
    clearTimeout(typing.current)
    if (query !== "") host.find(query, isBackwards)
  }
  const onKeyDown = (event: KeyboardEvent): void => {
    const isEnter = event.key === "Enter" && !event.nativeEvent.isComposing
    const fieldKey = isEnter && event.target === fieldRef.current ? "next" : null
    const meaning = findBarKey(event, isMac) ?? fieldKey
    if (!meaning) return
    event.preventDefault()
    event.stopPropagation()
    if (meaning === "close") host.close()
    else step(meaning === "previous" || event.shiftKey)
  }
  return (
    <div role="search" className="flex items-center gap-1 px-2 py-1" onKeyDown={onKeyDown}>
      <SivoInput
        ref={fieldRef}
        dir="auto"
        className="min-w-0 flex-1"
        aria-label={t("field")}
        placeholder={t("field")}
        value={query}
        onChange={(event) => type(event.target.value)}
      />
      <span role="status" className="shrink-0 px-1 text-ui-xs text-subtle tabular-nums">
        {result && t("result", { ...result })}
      </span>
      <FindButton icon={IconPrevious} aria-label={t("previous")} onClick={() => step(true)} />
      <FindButton icon={IconNext} aria-label={t("next")} onClick={() => step(false)} />
      <FindButton icon={IconClose} aria-label={t("close")} onClick={host.close} />
    </div>
  )
}

function FindButton(props: SivoButtonProps) {
  return <SivoButton size="xs" variant="ghost" mode="icon-only" {...props} />
}
