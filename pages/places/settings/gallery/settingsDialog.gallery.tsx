/*
 * Shows the whole settings dialog and, apart from it, the shortcut rows as gallery examples. Both
 * get one runtime from aMainProcess, the example account and the keybinding provider through
 * Around. The runtime is made when the module loads, so the two examples share what it holds.
 */
import { useState, type ReactNode } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { SivoDialog, SivoDialogContent } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { answerForExamples } from "../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import Settings from "../dialog/Settings.tsx"
import { ShortcutRows } from "../shortcuts/ShortcutRows.tsx"
import { aMainProcess } from "./aMainProcess.ts"

/**
 * Gives the rows two states that differ from the defaults: newChat has a custom chord, Ctrl+R, and
 * toggleSidebar has no binding.
 */
const { runtime } = aMainProcess({
  preferences: {
    [appCommands.newChat.id]: {
      state: "custom",
      bindings: [{ type: "chord", key: "r", modifiers: ["ctrl"] }]
    },
    [appCommands.toggleSidebar.id]: { state: "unbound" }
  }
})

function Around({ children }: { readonly children: ReactNode }) {
  // React calls the function itself as the initializer, in the first render and before the
  // children render. The state it gives is not used.
  useState(answerForExamples)
  return (
    <RpcRuntimeProvider runtime={runtime}>
      <ExampleAccount>
        <SivoKeybindingProvider>{children}</SivoKeybindingProvider>
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
}

/**
 * Open from the start, and no handler for closing is passed.
 */
function Dialog() {
  return (
    <Around>
      <SivoDialog open>
        <SivoDialogContent size="lg" aria-describedby={undefined}>
          <Settings />
        </SivoDialogContent>
      </SivoDialog>
    </Around>
  )
}

function Shortcuts() {
  return (
    <Around>
      <div className="max-w-144">
        <ShortcutRows />
      </div>
    </Around>
  )
}

export default {
  title: "Settings dialog",
  examples: { Dialog: { Example: Dialog, frameHeight: 680 }, Shortcuts }
} satisfies GallerySection
