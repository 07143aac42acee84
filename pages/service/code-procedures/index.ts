export type { CodeClient } from "./client/createCodeClient.ts"
export { generateForcedSamplingHeaders } from "./client/turnHeadersForOperation.ts"
export { codeTrpcKeys } from "./codeTrpcKeys.ts"
export { CodeTRPCProvider, OptionalCodeTRPCProvider } from "./CodeTRPCProvider.tsx"
export { listenToNotifications } from "./listenToNotifications.ts"
export {
  repositoryProviders,
  type GitProvider,
  type GitProviderConnectionStatus
} from "./repositoryProviders.ts"
export { tryCodeAgain } from "./tryCodeAgain.ts"
export { UNREACHABLE_KEY, useCodeQuery, type CodeQueryOptions } from "./useCodeQuery.ts"
export {
  CodeProceduresContext,
  useCodeTRPC,
  useCodeTRPCClient,
  useOptionalCodeTRPC,
  type CodeProcedures
} from "./useCodeTRPC.ts"
export { useCodeTelemetry, type CodeTelemetryContext } from "./useCodeTelemetry.ts"
