/*
 * Draws a note as a textarea and gives the module its icon, its texts and what happens on close
 * and on "clear". A note waits behind Suspense for the first value of its `notes.text`
 * subscription. From then on the local state leads: an edit changes it at once and is sent to the
 * host with `notes.write`, without waiting for an answer.
 */
import { Suspense, useMemo, useState } from "react"
import { cn, IconNotebook, SivoLoaderCentered } from "../../../../base/design-system/index.ts"
import { useSuspenseSubscription } from "../../../../base/rpc/index.ts"
import { useStoredOskaModuleSettings } from "../../module-settings/useStoredOskaModuleSettings.ts"
import { useOskaModule, usePanel } from "../../modules/ModuleContext.ts"
import type { ModuleRenderer } from "../../modules/ModuleRenderer.ts"
import { notesModule } from "./notesModule.ts"

export const notesRenderer: ModuleRenderer<typeof notesModule> = {
  module: notesModule,
  icon: IconNotebook,
  panels: {
    notes: {
      render: () => <Note />,
      onClose: async (runtime, { instanceId }) => {
        await runtime.command("notes.close", { noteId: instanceId })
      }
    }
  },
  texts: {
    Notes: {
      panel_title: "Notes",
      settings_title: "Notes",
      size_title: "Size of the text",
      lines_title: "Lines",
      lines_description: "How many lines a note shows, from 1 to 40",
      clear: "Clear all notes",
      clear_description: "Removes the notes of all sessions",
      clear_confirm_title: "Clear all notes?",
      clear_confirm_message: "They can't be brought back.",
      clear_success: "All notes are cleared",
      clear_failed: "The notes couldn't be cleared"
    }
  },
  settingActions: {
    // Takes the runtime of the "work" scope, as clearing concerns no single session: the host
    // empties its whole map.
    clear: async (runtimeIn) => {
      await runtimeIn({ _tag: "work" }).command("notes.clear")
    }
  }
}

function Note() {
  const { id: noteId } = usePanel()
  // Made above the Suspense boundary, because React drops the memos of a component that suspends
  // before it has mounted; inside `NoteText` each retry would subscribe with a new object.
  const note = useMemo(() => ({ noteId }), [noteId])
  return (
    <Suspense fallback={<SivoLoaderCentered />}>
      <NoteText note={note} />
    </Suspense>
  )
}

function NoteText({ note }: { readonly note: { readonly noteId: string } }) {
  const { rpc, t } = useOskaModule(notesModule)
  const { size, lines } = useStoredOskaModuleSettings(notesModule)
  const saved = useSuspenseSubscription(rpc, "notes.text", note)
  // `saved` only sets the starting text, so the echo of an earlier write can't replace what was
  // typed since.
  const [text, setText] = useState(saved)
  return (
    <textarea
      aria-label={t("panel_title")}
      dir="auto"
      rows={lines}
      value={text}
      onChange={({ target }) => {
        setText(target.value)
        void rpc.command("notes.write", { ...note, text: target.value })
      }}
      className={cn(
        "w-full resize-none bg-transparent p-4 outline-none",
        size === "large" ? "text-read-md" : "text-read-sm"
      )}
    />
  )
}
