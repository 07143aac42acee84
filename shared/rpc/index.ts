export { IpcPortChannels, IpcPortMessages } from "./ipcPortMessages.ts"
export { toRpcPort, type RpcPort } from "./RpcPort.ts"
export type {
  CommandResult,
  RpcRuntime,
  RuntimeOf,
  SubscriptionPart,
  Subscriptions,
  SubscriptionSnapshot,
  SubscriptionStore
} from "./RpcRuntime.ts"
