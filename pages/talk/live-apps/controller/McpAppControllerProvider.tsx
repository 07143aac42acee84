/*
 * Holds one McpAppController in React context and lets components read it for the conversation
 * that is entered at the time. The state hook subscribes to the controller, takes the entered
 * context from its state, and reads the open and the incoming app from the controller itself.
 * Parts of other conversations are turned into null on the way out.
 */
import { createContext, useContext, useState, useSyncExternalStore, type ReactNode } from "react"
import { McpAppController } from "./McpAppController.ts"
import { isMcpAppInContext, type McpAppControllerPart } from "./McpAppControllerPart.ts"
import { readStoredShownMcpApps, writeStoredShownMcpApps } from "./shownMcpApps.ts"

const ControllerContext = createContext<McpAppController | null>(null)

export interface McpAppControllerProviderProps {
  readonly children: ReactNode
  /** One that other parts of the page use as well. */
  readonly controller?: McpAppController
}

export const createMcpAppController = (): McpAppController =>
  new McpAppController({ shown: readStoredShownMcpApps(), writeShown: writeStoredShownMcpApps })

export function McpAppControllerProvider({ children, controller }: McpAppControllerProviderProps) {
  // The initializer runs on the first render alone, so the controller stays the same while this is
  // mounted. Passing another `controller` later has no effect.
  const [own] = useState(() => controller ?? createMcpAppController())
  return <ControllerContext value={own}>{children}</ControllerContext>
}

export function useMcpAppController(): McpAppController {
  const controller = useContext(ControllerContext)
  if (!controller) throw new Error("Nothing around this component opens apps")
  return controller
}

export interface McpAppsInCurrentContext {
  readonly activeMcpAppInCurrentContext: McpAppControllerPart | null
  readonly incomingMcpAppInCurrentContext: McpAppControllerPart | null
  /** The open app should go as soon as its host can let it. */
  readonly requestedClose: boolean
}

export function useMcpAppControllerState(): McpAppsInCurrentContext {
  const controller = useMcpAppController()
  const { context, requestedClose } = useSyncExternalStore(
    controller.subscribe,
    controller.getState
  )
  // Null comes back as well while no context is entered. With chat:b entered, a part of chat:a
  // stays hidden although the controller still holds it.
  const inContext = (part: McpAppControllerPart | null) =>
    part && context && isMcpAppInContext(part, context) ? part : null
  return {
    activeMcpAppInCurrentContext: inContext(controller.active),
    incomingMcpAppInCurrentContext: inContext(controller.incoming),
    requestedClose
  }
}
