import {
  AppBridge,
  type McpUiDisplayMode,
  type McpUiHostContext,
  type McpUiResourceCsp,
  type McpUiResourcePermissions
} from "@modelcontextprotocol/ext-apps/app-bridge"
import { takeGuestClick } from "../../base/framed-pages/index.ts"
import { MCP_USER_AGENT } from "./buildMcpHostContext.ts"
import { FrameTransport } from "./FrameTransport.ts"
import { grantPermissions } from "./grantPermissions.ts"
import type { McpAppConnection } from "./McpAppConnection.ts"
import type { McpAppRequests } from "./McpAppRequests.ts"

/** An app and its libraries come over the network, into a process that may have to start first. */
const HANDSHAKE_MS = 30_000
const PING_EVERY_MS = 10_000
const PING_TIMEOUT_MS = 20_000

const refused = { isError: true }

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
  /** The place that it has now. */
  readonly displayMode: () => McpUiDisplayMode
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
  const { csp } = page
  const permissions = grantPermissions(page.permissions)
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
      sandbox: { ...(csp && { csp }), permissions }
    },
    { hostContext }
  )
  const transport = new FrameTransport({ frame, origin: new URL(url).origin, onFlood: onFailure })
  let unanswered = 0
  let heartbeat: ReturnType<typeof setInterval> | undefined
  const handshake = setTimeout(onFailure, HANDSHAKE_MS)

  let isHolderReady = false
  let isHolderLoaded = false
  /** The app comes last. So it can do nothing before its holder has loaded, which happens only once. */
  const showApp = (): void => {
    if (!isHolderReady || !isHolderLoaded) return
    const { html } = page
    bridge.sendSandboxResourceReady({ html, ...(csp && { csp }), permissions }).catch(onFailure)
  }
  bridge.onsandboxready = () => {
    if (isHolderReady) {
      onFailure()
      return
    }
    isHolderReady = true
    showApp()
  }
  // An app shares its holder's origin. It could load it again, with a policy that lets it out.
  const hearLoad = (): void => {
    if (isHolderLoaded) {
      onFailure()
      return
    }
    isHolderLoaded = true
    showApp()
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
      frame.removeEventListener("load", hearLoad)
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
    ondownloadfile: async (params) =>
      (await takeGuestClick(frame)) ? requests().downloadFile(params) : refused,
    onopenlink: async (params) =>
      (await takeGuestClick(frame)) ? requests().openLink(params) : refused,
    onmessage: async (params) =>
      (await takeGuestClick(frame)) ? requests().sendMessage(params) : refused,
    onupdatemodelcontext: (params) => requests().updateModelContext(params),
    onrequestdisplaymode: async (params) => {
      // Whoever wants to make room for others may do it by themselves.
      const mayMove = params.mode === "inline" || (await takeGuestClick(frame))
      return mayMove ? requests().requestDisplayMode(params) : { mode: options.displayMode() }
    }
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
      frame.addEventListener("load", hearLoad)
      frame.src = url
    } catch {
      onFailure()
    }
  }
}
