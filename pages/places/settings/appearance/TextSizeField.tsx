/*
 * Lets the user type a font size as free text and stores it only on Enter or when the field loses
 * focus. Until then the draft lives in the field alone.
 */
import type { KeyboardEvent } from "react"
import { fontSizeStore, normalizeFontSize } from "#shared/desktop/shell/fontSize.ts"
import { SivoInput, useSivoResetState } from "../../../base/design-system/index.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"

/** The size of ordinary text in pixels. Counts once the user is done with the field. */
export function TextSizeField() {
  const { value: level, setItem } = useLocalSyncedStore(fontSizeStore)
  const [text, setText] = useSivoResetState(String(level), [level])
  const commit = () => {
    // Number("") would be 0, so an empty field becomes NaN and falls back to the current level.
    const typed = text.trim() === "" ? Number.NaN : Number(text)
    const next = Number.isFinite(typed) ? normalizeFontSize(typed) : level
    // Needed even when the level stays: with 16 stored, "abc" must turn back into "16".
    setText(String(next))
    if (next !== level) setItem(next)
  }
  return (
    <SivoInput
      inputMode="numeric"
      className="w-16 text-end"
      value={text}
      onChange={(event) => setText(event.target.value)}
      onFocus={(event) => event.target.select()}
      onBlur={commit}
      onKeyDown={(event: KeyboardEvent) => event.key === "Enter" && commit()}
    />
  )
}
