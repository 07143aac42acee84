/*
 * Starts the alert window as a React root of its own, connected over IPC with the alert calls.
 */
import { Suspense } from "react"
import { createRoot } from "react-dom/client"
import { AlertRpcs } from "#shared/alerts/rpc.ts"
import "../design-system/styles.css"
import { I18nProvider } from "../i18n/index.ts"
import { connectIpc, RpcRuntimeProvider } from "../rpc/index.ts"
import { AlertWindow } from "./AlertWindow.tsx"

// The boundary lies above `I18nProvider`, so the window stays blank while the provider or anything
// in it suspends.
createRoot(document.getElementById("root")!).render(
  <RpcRuntimeProvider runtime={connectIpc(AlertRpcs)}>
    <Suspense fallback={null}>
      <I18nProvider>
        <AlertWindow />
      </I18nProvider>
    </Suspense>
  </RpcRuntimeProvider>
)
