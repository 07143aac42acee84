import type { CodeCloudRpcs } from "#shared/desktop/network/codeCloudRpcs.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onValues } from "../rpc/index.ts"
import type { Subscribe } from "./shortcutSubscriptions.ts"

/** Whether what coding needs of the cloud can be reached. */
export const codeCloudReachabilityApi = (ipc: RpcRuntime<typeof CodeCloudRpcs>) => {
  const subscribeCodeCloudReachable: Subscribe<boolean> = (listener) =>
    onValues(ipc.subscription("codeCloud.reachable"), listener)
  return { subscribeCodeCloudReachable }
}
