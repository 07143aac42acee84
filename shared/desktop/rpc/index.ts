export { IpcPortChannels, IpcPortMessages } from "./ipcPortMessages.ts"
export { toRpcPort, type RpcPort, type UndeliveredMessage } from "./RpcPort.ts"
export type {
  CommandResult,
  RpcRuntime,
  RuntimeOf,
  SubscriptionPart,
  Subscriptions,
  SubscriptionSnapshot,
  SubscriptionStore
} from "./RpcRuntime.ts"
