import { QueryClientProvider } from "@tanstack/react-query"
import { createRoot } from "react-dom/client"
import "./design-system/styles.css"
import { SivoKeybindingProvider, WindowCommands } from "./keybindings/index.ts"
import { startQuerySync } from "./query-sync/index.ts"
import { queryClient } from "./query/index.ts"
import { ipc, RpcRuntimeProvider } from "./rpc/index.ts"
import { StartPage } from "./shell/index.ts"

startQuerySync()
createRoot(document.getElementById("root")!).render(
  <RpcRuntimeProvider runtime={ipc}>
    <QueryClientProvider client={queryClient}>
      <SivoKeybindingProvider>
        <WindowCommands />
        <StartPage path={location.pathname} />
      </SivoKeybindingProvider>
    </QueryClientProvider>
  </RpcRuntimeProvider>
)
