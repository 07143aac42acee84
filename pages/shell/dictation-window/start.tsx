/*
 * Starts the dictation window: connects over IPC, lets one microphone follow the snapshots, then
 * renders the app with the same microphone and runtime. The microphone is set up outside React, so
 * it does not wait for translations or anything else that suspends the tree.
 */
import { Suspense } from "react"
import { createRoot } from "react-dom/client"
import type { DictationAPI, DictationCommand } from "#shared/desktop/dictation/index.ts"
import { DictationRpcs } from "#shared/desktop/dictation/rpc.ts"
import { I18nProvider } from "../../base/i18n/index.ts"
import { connectIpc, onValues, RpcRuntimeProvider } from "../../base/rpc/index.ts"
import { Microphone } from "./capture/Microphone.ts"
import { DictationApp } from "./DictationApp.tsx"
import "./styles.css"

declare global {
  interface Window {
    readonly dictationAPI: DictationAPI
  }
}

const runtime = connectIpc(DictationRpcs)
/**
 * Returns the promise, so the microphone can learn of a failure; the app gets a wrapped one that
 * swallows it.
 */
const send = (command: DictationCommand) => runtime.command("dictation.send", { command })
const microphone = new Microphone(send, window.dictationAPI.saveSound)
// Apart from what is drawn: a hidden page draws late.
onValues(runtime.subscription("dictation.snapshot"), (snapshot) => microphone.follow(snapshot))
void microphone.tellInputs()

createRoot(document.getElementById("root")!).render(
  <RpcRuntimeProvider runtime={runtime}>
    <Suspense fallback={null}>
      <I18nProvider>
        <DictationApp
          microphone={microphone}
          send={(command) => void send(command).catch(() => {})}
        />
      </I18nProvider>
    </Suspense>
  </RpcRuntimeProvider>
)
