/*
 * Draws one command with its keys, a button that records new ones and a menu for the other edits.
 * Two states run side by side: the recording's `status`, which covers listening and saving
 * recorded keys, and `edit`, which covers the menu's commands. They share one place for a fault
 * and one for the keys. The row never alters the keymap itself; it shows what comes in through its
 * props.
 */
import { useState } from "react"
import {
  sivoKeyComboInLayout,
  type SivoKeybinding,
  type SivoKeymap,
  type SivoShortcutPreference
} from "#shared/desktop/keybindings/index.ts"
import type { ShortcutRpcs } from "#shared/desktop/keybindings/rpc.ts"
import {
  IconDots,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuTrigger,
  SivoTypographyP,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { BindingDisplay, useCommandBindingSources } from "../../../base/keybindings/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import { shortcutSearchId } from "./editableShortcuts.ts"
import { useShortcutRecording } from "./recording/useShortcutRecording.ts"
import { faultOf, type ShortcutFault } from "./saveShortcut.ts"
import { ShortcutNotes } from "./ShortcutNotes.tsx"
import { useShortcutTexts } from "./useShortcutTexts.ts"

export interface ShortcutRowProps {
  readonly command: SivoKeybinding
  readonly keymap: SivoKeymap
  readonly preference: SivoShortcutPreference | undefined
}

/** A command and its keys. A press on the keys records others. */
export function ShortcutRow({ command, keymap, preference }: ShortcutRowProps) {
  const t = useTranslations("settings.shortcuts")
  const { nameOf, explain } = useShortcutTexts()
  const { layout } = useCommandBindingSources()
  const runtime = useRpcRuntime<typeof ShortcutRpcs>()
  // A command missing from the keymap counts as one without keys, so the code below can rely on a
  // list.
  const bindings = keymap.bindings[command.id] ?? []
  // Tells whether the next recorded keys join the present ones or replace them.
  const [isAdding, setIsAdding] = useState(false)
  // `bindingsWith` gives the whole list to save, not a difference. With [A] bound and B recorded,
  // adding gives [A, B], and a press on the keys gives [B].
  const { status, recorderRef, start, cancel, takeFrom } = useShortcutRecording({
    command,
    bindingsWith: (recorded) => (isAdding ? [...bindings, recorded] : [recorded])
  })
  const [edit, setEdit] = useState<{ isSaving: boolean; fault: ShortcutFault | null }>(noEdit)

  // Both ways into recording pass here. The fault of an earlier menu edit is cleared first, or it
  // would stand beside the new attempt.
  const record = (isAnother: boolean) => {
    setIsAdding(isAnother)
    setEdit(noEdit)
    start()
  }
  // The command is already on its way when its promise arrives. The first update disables the menu
  // and removes the old fault; the second runs only after the answer and sets both at once.
  const change = async (saving: ReturnType<typeof faultOf>) => {
    setEdit({ isSaving: true, fault: null })
    setEdit({ isSaving: false, fault: await saving })
  }
  const commandId = command.id
  // Also decides what the menu's switch sends: `enabled: isOff` turns an unbound command on and
  // any other off.
  const isOff = preference?.state === "unbound"
  // No fault is shown while recorded keys are being saved. Otherwise the recording's own error
  // comes before the one left by the menu.
  const fault = status.type === "saving" ? null : (status.error ?? edit.fault)
  // Three outcomes that the button tells apart: a list with keys draws them, an empty list reads
  // "off" or "none", and null asks for a press. Recording starts with null and, after a failed
  // attempt, shows the keys that failed.
  const shown =
    status.type === "saving"
      ? [status.keys]
      : status.type === "recording"
        ? status.failedKeys && [status.failedKeys]
        : bindings
  const name = nameOf(commandId)

  return (
    <SettingsSearchTarget searchId={shortcutSearchId(command)}>
      <div
        className="py-1"
        onBlur={({ currentTarget, relatedTarget }) => {
          // React's blur bubbles, so moves between the row's own controls arrive here too and must
          // not cancel; that keeps the button for taking keys within reach. Without a
          // `relatedTarget`, as when the window itself loses focus, recording goes on.
          if (
            status.type === "recording" &&
            relatedTarget &&
            !currentTarget.contains(relatedTarget)
          ) {
            cancel()
          }
        }}
      >
        <div className="flex min-h-7 items-center gap-2">
          <SivoTypographySpan size="sm" className="min-w-0 flex-1 wrap-anywhere">
            {name}
          </SivoTypographySpan>
          <SivoButton
            ref={recorderRef}
            variant={status.type === "idle" ? "ghost" : "secondary"}
            aria-label={
              status.type === "recording"
                ? t("recording", { command: name })
                : t("change", { command: name })
            }
            aria-busy={status.type === "saving"}
            className="gap-3"
            onClick={() => (status.type === "idle" ? record(false) : cancel())}
          >
            {shown?.map((binding) => (
              <BindingDisplay
                key={JSON.stringify(binding)}
                binding={sivoKeyComboInLayout(binding, layout)}
                platform={keymap.platform}
              />
            ))}
            {shown === null && t("pressKeys")}
            {shown?.length === 0 && t(isOff ? "off" : "none")}
          </SivoButton>
          <SivoDropdownMenu>
            <SivoDropdownMenuTrigger asChild>
              <SivoButton
                variant="ghost"
                mode="icon-only"
                icon={IconDots}
                isDisabled={edit.isSaving}
                aria-label={t("more", { command: name })}
              />
            </SivoDropdownMenuTrigger>
            <SivoDropdownMenuContent
              align="end"
              onCloseAutoFocus={(event) => {
                // A closing menu gives the focus back to its trigger. After "add" it has to go to
                // the recorder instead, because the key listener ignores presses whose target is
                // not the recorder.
                if (!isAdding) return
                event.preventDefault()
                recorderRef.current?.focus()
              }}
            >
              {bindings.length > 0 && (
                <SivoDropdownMenuItem onSelect={() => record(true)}>
                  {t("add")}
                </SivoDropdownMenuItem>
              )}
              <SivoDropdownMenuItem
                onSelect={() =>
                  void change(
                    faultOf(runtime.command("shortcuts.setEnabled", { commandId, enabled: isOff }))
                  )
                }
              >
                {t(isOff ? "turnOn" : "turnOff")}
              </SivoDropdownMenuItem>
              {preference && preference.state !== "inherited" && (
                <SivoDropdownMenuItem
                  onSelect={() =>
                    void change(faultOf(runtime.command("shortcuts.reset", { commandId })))
                  }
                >
                  {t("reset")}
                </SivoDropdownMenuItem>
              )}
            </SivoDropdownMenuContent>
          </SivoDropdownMenu>
        </div>
        {fault && (
          <SivoTypographyP role="alert" size="xs" variant="destructive" className="wrap-anywhere">
            {explain(fault)}
          </SivoTypographyP>
        )}
        {typeof fault === "object" && fault && "reassignable" in fault && fault.reassignable && (
          <SivoButton
            variant="secondary"
            size="xs"
            className="my-1"
            onClick={() => takeFrom(fault)}
          >
            {t("takeKeys")}
          </SivoButton>
        )}
        <ShortcutNotes command={command} keymap={keymap} />
      </div>
    </SettingsSearchTarget>
  )
}

/**
 * One shared object for "nothing going on", used as the first state and again whenever a recording
 * starts.
 */
const noEdit = { isSaving: false, fault: null }
