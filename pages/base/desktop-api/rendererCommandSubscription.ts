import type { NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onEvents } from "../rpc/index.ts"

/** Hears the ids of commands that a menu or another program's keys have asked the page to run. */
export function rendererCommandSubscription(ipc: RpcRuntime<typeof NavigationRpcs>) {
  return {
    onShortcutCommand: (listener: (commandId: string) => void) =>
      onEvents(ipc.subscription("navigation.pageCommands"), listener)
  }
}
