export { LocalMcpHost } from "./LocalMcpHost.ts"
export { appProvidedToolsRpcs } from "./rpc.ts"
