export {
  createDadiVudTRPCClient,
  OSKA_BOT_TRPC_URL,
  type DadiVudClient
} from "./createDadiVudTRPCClient.ts"
export { DadiVudProvider } from "./DadiVudProvider.tsx"
export { useDadiVudClient, useDadiVudTRPC, type DadiVudProcedures } from "./useDadiVudTRPC.ts"
