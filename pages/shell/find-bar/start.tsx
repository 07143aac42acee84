/*
 * Starts the find bar as a page of its own, with a host that passes searches, closing and events
 * over IPC. The host is made once, outside React, so renders share it. A command that fails is
 * dropped without a message.
 */
import { Suspense } from "react"
import { createRoot } from "react-dom/client"
import { FindBarRpcs } from "#shared/desktop/find-bar/rpc.ts"
import "../../base/design-system/styles.css"
import { I18nProvider } from "../../base/i18n/index.ts"
import { connectIpc, onEvents } from "../../base/rpc/index.ts"
import { FindBar, type FindBarHost } from "../../parts/find-bar/index.ts"

const ipc = connectIpc(FindBarRpcs)
const host: FindBarHost = {
  subscribe: (listener) => onEvents(ipc.subscription("findBar.events"), listener),
  find: (text, isBackwards) =>
    void ipc.command("findBar.find", { text, isBackwards }).catch(() => {}),
  close: () => void ipc.command("findBar.close").catch(() => {})
}

createRoot(document.getElementById("root")!).render(
  <Suspense fallback={null}>
    <I18nProvider>
      <FindBar host={host} />
    </I18nProvider>
  </Suspense>
)
