/*
 * Shows the fixed key combinations for writing as a read-only list, drawn for the current
 * platform. The table `writingKeys` drives everything: its names are the translation keys, and its
 * order is the order on screen.
 */
import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { BindingDisplay, useCommandBindingSources } from "../../../base/keybindings/index.ts"
import { CheatsheetSection } from "./CheatsheetSection.tsx"

type Chord = Extract<SivoKeyCombo, { readonly type: "chord" }>

/** As the message field has them. */
const writingKeys = {
  newLine: chord("enter", "shift"),
  bold: chord("b", "mod"),
  italic: chord("i", "mod"),
  underline: chord("u", "mod"),
  strikethrough: chord("x", "mod", "shift"),
  code: chord("e", "mod")
} as const

/**
 * `Object.keys` gives plain strings; the cast restores the exact names that `t` and the table
 * lookup need.
 */
const names = Object.keys(writingKeys) as readonly (keyof typeof writingKeys)[]

/** Nobody can change them, but everybody writes. */
export function WritingKeys() {
  const t = useTranslations("settings.shortcuts.writing")
  const { keymap } = useCommandBindingSources()
  return (
    <CheatsheetSection heading={t("title")}>
      {names.map((name) => (
        <div key={name} className="flex min-h-8.5 items-center justify-between gap-3">
          <dt>{t(name)}</dt>
          <dd className="pe-10">
            <BindingDisplay binding={writingKeys[name]} platform={keymap.platform} />
          </dd>
        </div>
      ))}
    </CheatsheetSection>
  )
}

/**
 * A function declaration, because the table above calls it while the module loads; a `const` arrow
 * down here would not exist yet.
 */
function chord(key: string, ...modifiers: Chord["modifiers"]): Chord {
  return { type: "chord", key, modifiers }
}
