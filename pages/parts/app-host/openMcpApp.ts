import {
  AppBridge,
  type McpUiHostContext,
  type McpUiResourceCsp,
  type McpUiResourcePermissions
} from "@modelcontextprotocol/ext-apps/app-bridge"
import { MCP_USER_AGENT } from "./buildMcpHostContext.ts"
import { FrameTransport } from "./FrameTransport.ts"
import type { McpAppConnection } from "./McpAppConnection.ts"
import type { McpAppRequests } from "./McpAppRequests.ts"

/** An app and its libraries come over the network, into a process that may have to start first. */
const HANDSHAKE_MS = 30_000
const PING_EVERY_MS = 10_000
const PING_TIMEOUT_MS = 20_000

/** The page of an app, as its server describes it. */
export interface McpAppPage {
  readonly html: string
  readonly csp?: McpUiResourceCsp | undefined
  readonly permissions?: McpUiResourcePermissions | undefined
}

export interface OpenMcpAppOptions {
  readonly frame: HTMLIFrameElement
  /** Of the page that holds the app. */
  readonly url: string
  readonly page: McpAppPage
  readonly hostContext: McpUiHostContext
  /** Those of now. */
  readonly requests: () => McpAppRequests
  readonly onInitialized: () => void
  /** In pixels. */
  readonly onHeight: (height: number) => void
  /** The app has done its work. */
  readonly onCloseRequest: () => void
  /** It never began, has stopped answering, or drowns the page. Nothing more comes of it. */
  readonly onFailure: () => void
}

export interface OpenedMcpApp extends McpAppConnection {
  readonly bridge: AppBridge
}

/** Runs an app in a frame. The frame must be in the page, and empty. */
export function openMcpApp(options: OpenMcpAppOptions): OpenedMcpApp {
  const { frame, url, page, hostContext, requests, onFailure } = options
  const { csp, permissions } = page
  const bridge = new AppBridge(
    null,
    { name: MCP_USER_AGENT, version: "1.0.0" },
    {
      openLinks: {},
      downloadFile: {},
      serverTools: {},
      serverResources: {},
      logging: {},
      updateModelContext: { text: {}, structuredContent: {} },
      message: { text: {} },
      sandbox: { ...(csp && { csp }), ...(permissions && { permissions }) }
    },
    { hostContext }
  )
  const transport = new FrameTransport({ frame, origin: new URL(url).origin, onFlood: onFailure })
  let unanswered = 0
  let heartbeat: ReturnType<typeof setInterval> | undefined
  const handshake = setTimeout(onFailure, HANDSHAKE_MS)

  bridge.onsandboxready = () => {
    const { html } = page
    bridge
      .sendSandboxResourceReady({
        html,
        ...(csp && { csp }),
        ...(permissions && { permissions })
      })
      .catch(onFailure)
  }
  bridge.oninitialized = () => {
    clearTimeout(handshake)
    // Some apps begin twice.
    heartbeat ??= setInterval(() => {
      void ping()
    }, PING_EVERY_MS)
    options.onInitialized()
  }
  bridge.onsizechange = ({ height }) => {
    if (height !== undefined && height > 0) options.onHeight(height)
  }
  const answers = {
    onclose() {
      clearTimeout(handshake)
      clearInterval(heartbeat)
      heartbeat = undefined
    },
    onrequestteardown: options.onCloseRequest,
    // For whoever writes the app. It is nobody else's business.
    onloggingmessage() {},
    oncalltool: (params) => requests().callTool(params),
    onreadresource: (params) => requests().readResource(params),
    onlistresources: (params) => requests().listResources(params),
    onlistresourcetemplates: (params) => requests().listResourceTemplates(params),
    ondownloadfile: (params) => requests().downloadFile(params),
    onopenlink: (params) => requests().openLink(params),
    onmessage: (params) => requests().sendMessage(params),
    onupdatemodelcontext: (params) => requests().updateModelContext(params),
    onrequestdisplaymode: (params) => requests().requestDisplayMode(params)
  } satisfies Partial<AppBridge>
  Object.assign(bridge, answers)
  void start()
  return { bridge, transport }

  async function ping(): Promise<void> {
    try {
      await bridge.request({ method: "ping" }, { timeout: PING_TIMEOUT_MS })
      unanswered = 0
    } catch {
      // One may be lost while the machine sleeps.
      if (heartbeat !== undefined && ++unanswered === 2) onFailure()
    }
  }

  async function start(): Promise<void> {
    try {
      // It must listen before the page in the frame says that it is there.
      await bridge.connect(transport)
      frame.src = url
    } catch {
      onFailure()
    }
  }
}
