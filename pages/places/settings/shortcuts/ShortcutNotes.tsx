/*
 * Gathers the warnings and hints that belong under one command's row. Most are worked out from the
 * keymap alone: defaults given up to other commands, keys the system holds, and places where the
 * same keys do something else. Only a global command that has keys also mounts `UnheardNote`,
 * which subscribes to the live status of global shortcuts. All of them are drawn through `Note`,
 * and a command without conflicts gets nothing.
 */
import { useMemo, type ReactNode } from "react"
import {
  sivoLockedSystemKeybinding,
  type SivoKeybinding,
  type SivoKeymap,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"
import type { ShortcutRpcs } from "#shared/desktop/keybindings/rpc.ts"
import {
  IconCircleInfo,
  IconTriangleWarning,
  SivoTypographyP,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSnapshotWhile } from "../../../base/rpc/index.ts"
import { editableShortcuts } from "./editableShortcuts.ts"
import { useShortcutTexts } from "./useShortcutTexts.ts"

/**
 * `Record` over the platform type makes a new platform a type error here until it has a name.
 */
const platformNames: Readonly<Record<SivoPlatform, string>> = {
  macos: "macOS",
  windows: "Windows",
  linux: "Linux"
}

export interface ShortcutNotesProps {
  readonly command: SivoKeybinding
  readonly keymap: SivoKeymap
}

/** What the user should know of a command's keys: who else has them, and where. */
export function ShortcutNotes({ command: { id, scope }, keymap }: ShortcutNotesProps) {
  const t = useTranslations("settings.shortcuts.notes")
  const words = useTranslations("Keybindings")
  const format = useFormatter()
  const { nameOf, keysOf } = useShortcutTexts()
  const { platform, bindings, suppressedDefaults, boundaryShadows } = keymap
  return (
    <>
      {scope === "global" && Boolean(bindings[id]?.length) && <UnheardNote commandId={id} />}
      {suppressedDefaults
        .filter(({ assignment }) => assignment.commandId === id)
        .map(({ assignment: { binding }, takenBy }) => {
          // The text serves as the React key too, so it is made once for both. `takenBy` may hold
          // several commands: their names are joined in the user's language, and `count` lets the
          // message choose singular or plural.
          const shortcut = keysOf(binding)
          const commands = format.list(takenBy.map(nameOf))
          return (
            <Note key={`given-up ${shortcut}`} icon={IconTriangleWarning}>
              {t("suppressedDefault", { shortcut, commands, count: takenBy.length })}
            </Note>
          )
        })}
      {bindings[id]?.map((binding) => {
        const shortcut = keysOf(binding)
        // Gives the system feature that holds these keys on this platform; without one the
        // expression is falsy and no note is drawn.
        const feature = sivoLockedSystemKeybinding(binding, platform)
        return (
          feature && (
            <Note key={`system ${shortcut}`} icon={IconTriangleWarning}>
              {t("systemShortcut", {
                platform: platformNames[platform],
                shortcut,
                feature: words(`systemShortcuts.${feature}`)
              })}
            </Note>
          )
        )
      })}
      {boundaryShadows
        .filter(({ assignment, commandId }) => assignment.commandId === id && isEditable(commandId))
        .map(({ assignment: { binding }, boundary, commandId }) => {
          // The same keys may be shadowed in more than one place, so the boundary's id is part of
          // the key as well as the shortcut.
          const shortcut = keysOf(binding)
          return (
            <Note key={`zone ${boundary.id} ${shortcut}`} icon={IconCircleInfo}>
              {t("zoneShadow", {
                zone: words(boundary.label as "terminal"),
                shortcut,
                command: nameOf(commandId)
              })}
            </Note>
          )
        })}
    </>
  )
}

/** Why the keys of a command that works everywhere do nothing in other programs, if so. */
function UnheardNote({ commandId }: { readonly commandId: string }) {
  const t = useTranslations("settings.shortcuts")
  const runtime = useRpcRuntime<typeof ShortcutRpcs>()
  // The store is kept for as long as the runtime stays the same; a new one on each render would
  // mean a new subscription each time.
  const store = useMemo(() => runtime.subscription("shortcuts.globalStatus"), [runtime])
  const snapshot = useSnapshotWhile(store, true)
  // Nothing is said before the status is known, so no warning flashes up while it loads.
  if (snapshot.status !== "ready") return null
  const { value: status } = snapshot
  // A status that lists `unbound` commands concerns only those: with ["a"] in the list, command
  // "a" gets the note and "b" gets none. A status without the list concerns every global command.
  if ("unbound" in status && !status.unbound.includes(commandId)) return null
  const { _tag: kind } = status
  return <Note icon={IconTriangleWarning}>{t(textsOfUnheard[kind])}</Note>
}

/**
 * Keyed by the status tag. Being declared below its use is fine, since it is read only on render,
 * after the module has run.
 */
const textsOfUnheard = {
  Listening: "notes.notGiven",
  Failed: "faults.accessibilityPermissionRequired",
  Unsupported: "notes.notHeard"
} as const

/** A command that cannot be changed is not there yet, and neither is the place where it works. */
function isEditable(commandId: string): boolean {
  // Looks in the full list, not in the one `useEditableShortcuts` narrows for the person, so a
  // command that is switched off for this account still counts.
  return editableShortcuts.some(({ id }) => id === commandId)
}

function Note({
  icon: Icon,
  children
}: {
  readonly icon: IconComponent
  readonly children: ReactNode
}) {
  return (
    <SivoTypographyP size="xs" variant="muted" className="flex gap-1.5 pb-1">
      <Icon aria-hidden size={14} className="mt-px shrink-0" />
      <span className="min-w-0 wrap-anywhere">{children}</span>
    </SivoTypographyP>
  )
}
