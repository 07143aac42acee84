export { ConnectorErrorCode, MCPVerificationErrorCode } from "./connectors/errorCodes.ts"
export {
  MCPResource,
  MCPServerCard,
  MCPServerCardTool,
  ServerCapabilities
} from "./connectors/serverCard.ts"
export { ToolExecutionConfiguration } from "./connectors/toolExecution.ts"
