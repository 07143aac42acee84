/** Each with the app's `integration_name`, `provider_type` and `resource_uri`. */
export const mcpAppEvents = {
  MCP_APP_MESSAGE_SENT: "mcp_app.message.sent",
  MCP_APP_TOOL_CALLED: "mcp_app.tool.called",
  MCP_APP_TOOL_FAILED: "mcp_app.tool.failed",
  MCP_APP_TOOL_SUCCEEDED: "mcp_app.tool.succeeded",
  MCP_APP_VIEW_ENDED: "mcp_app.view.ended",
  MCP_APP_VIEW_INITIALIZED: "mcp_app.view.initialized"
} as const
