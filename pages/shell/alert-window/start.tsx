/*
 * Mounts the alert window with its runtime connected over IPC. The provider stands outside
 * `Suspense`, so the connection remains while texts or the first alert are awaited.
 */
import { Suspense } from "react"
import { createRoot } from "react-dom/client"
import { AlertRpcs } from "#shared/desktop/alerts/rpc.ts"
import "./styles.css"
import { I18nProvider } from "../../base/i18n/index.ts"
import { connectIpc, RpcRuntimeProvider } from "../../base/rpc/index.ts"
import { AlertWindow } from "./AlertWindow.tsx"

createRoot(document.getElementById("root")!).render(
  <RpcRuntimeProvider runtime={connectIpc(AlertRpcs)}>
    <Suspense fallback={null}>
      <I18nProvider>
        <AlertWindow />
      </I18nProvider>
    </Suspense>
  </RpcRuntimeProvider>
)
