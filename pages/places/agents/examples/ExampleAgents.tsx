/*
 * Wraps its children in the providers that the agent pages need: account, RPC runtime, key
 * bindings and navigation. The toaster stands beside the children, so tests can also see the
 * messages they raise.
 */
import { useState } from "react"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { aMainProcess } from "../../settings/gallery/aMainProcess.ts"
import { AGENTS_PATH } from "../agentPaths.ts"

/** What stands around the pages of agents. */
export function ExampleAgents({ children, ...props }: Omit<ExampleNavigationProps, "pathname">) {
  // Made in the initializer of the state, so that every render keeps the same runtime instead of
  // building another.
  const [main] = useState(() => aMainProcess())
  return (
    <ExampleAccount>
      <RpcRuntimeProvider runtime={main.runtime}>
        <SivoKeybindingProvider>
          <ExampleNavigation pathname={AGENTS_PATH} {...props}>
            {children}
            <SivoInternalToaster />
          </ExampleNavigation>
        </SivoKeybindingProvider>
      </RpcRuntimeProvider>
    </ExampleAccount>
  )
}
