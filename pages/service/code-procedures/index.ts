export { repositoryProviders } from "./CodeProcedures.ts"
export type {
  CodeHost,
  CodeProcedures,
  GitProvider,
  GitProviderConnectionStatus
} from "./CodeProcedures.ts"
export { UNREACHABLE_KEY, useCodeQuery, type CodeQueryOptions } from "./useCodeQuery.ts"
export { CodeProceduresContext, useCodeTRPC } from "./useCodeTRPC.ts"
