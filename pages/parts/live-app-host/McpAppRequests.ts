import type { AppBridge } from "@modelcontextprotocol/ext-apps/app-bridge"

type Handler<Name extends keyof AppBridge> =
  NonNullable<AppBridge[Name]> extends (params: infer Params, ...rest: never[]) => infer Answer
    ? (params: Params) => Answer
    : never

/** What an app may ask of its server. */
export interface McpServerHandlers {
  readonly callTool: Handler<"oncalltool">
  readonly readResource: Handler<"onreadresource">
  readonly listResources: Handler<"onlistresources">
  readonly listResourceTemplates: Handler<"onlistresourcetemplates">
}

/** What an app may ask for. */
export interface McpAppRequests extends McpServerHandlers {
  // These come once for each click in the app, and never without one.
  readonly downloadFile: Handler<"ondownloadfile">
  readonly openLink: Handler<"onopenlink">
  readonly sendMessage: Handler<"onmessage">
  /** One that makes the app larger comes after a click, too. */
  readonly requestDisplayMode: Handler<"onrequestdisplaymode">
  readonly updateModelContext: Handler<"onupdatemodelcontext">
}
