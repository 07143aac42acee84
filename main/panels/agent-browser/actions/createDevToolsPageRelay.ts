import type { ProtocolMapping } from "devtools-protocol/types/protocol-mapping.d.ts"
import { Schema } from "effect"
import type { PageProtocol } from "#desktop-shell"
import {
  BrowserAgentErrorCode,
  BrowserOperationError,
  browserUnavailable
} from "../service/BrowserOperationError.ts"
import type {
  BrowserPageText,
  BrowserSnapshotOptions,
  BrowserSnapshotResult
} from "../service/pageOperations.ts"
import { buildIsolatedSnapshotExpression } from "../snapshots/buildIsolatedSnapshotExpression.ts"
import { pageExpression } from "../snapshots/pageExpression.ts"
import {
  decodeOrFail,
  validateBrowserSnapshotScriptOutput
} from "../snapshots/validateScriptOutput.ts"
import type { EnginePage } from "./EnginePage.ts"
import { parsePressKey } from "./parsePressKey.ts"

type Commands = ProtocolMapping.Commands
type InputMethod = "Input.dispatchKeyEvent" | "Input.dispatchMouseEvent" | "Input.insertText"

export interface PageInput {
  /**
   * `suppressTakeover` marks the input as the agent's own while it is under way. Otherwise the view is
   * told of it, if it counts as input.
   */
  readonly sendInput: <Method extends InputMethod>(
    method: Method,
    params: Commands[Method]["paramsType"][0],
    suppressTakeover: boolean,
    countAsInput?: boolean
  ) => Promise<void>
  /** As "Enter" or "Control+A". */
  readonly dispatchKey: (keySpec: string) => Promise<void>
}

export interface PageRelay {
  readonly read: (signal: AbortSignal) => Promise<BrowserPageText>
  readonly snapshot: (
    snapshotId: string,
    options: BrowserSnapshotOptions,
    scopeSnapshotId: string | undefined,
    minSnapshotOrder: number,
    signal: AbortSignal,
    protectedSnapshotId?: string
  ) => Promise<BrowserSnapshotResult>
  /** Gives what the page sends back, which may be anything. */
  readonly evaluate: (expression: string, signal: AbortSignal) => Promise<unknown>
  readonly act: (signal: AbortSignal) => PageInput
  /** Can be called again. */
  readonly close: () => void
}

/** Holds the elements that snapshots have named. The page's own scripts do not see it. */
const BROWSER_ISOLATED_WORLD_NAME = "oska-browser-engine"
const READ_WORLD_NAME = "oska-browser-read"
/** In UTF-16 units. */
const BROWSER_ENGINE_TEXT_LIMIT = 1_000_000
/** A script of ours can wake scripts of the page, and these may never end. */
const SCRIPT_LIMIT_MS = 10_000

const decodePageText = Schema.decodeUnknownSync(
  Schema.Struct({ text: Schema.String, truncated: Schema.Boolean })
)

/** Works on a page by the shell's connection, until the page ends or the relay is closed. */
export function createDevToolsPageRelay(
  page: Pick<EnginePage, "withAgentInput" | "onAgentInput">,
  connection: PageProtocol,
  onEnded: () => void
): PageRelay {
  let isLive = true
  const stopListening = connection.onEnded(onEnded)

  const evaluateIn = async (
    worldName: string,
    expression: string,
    signal: AbortSignal
  ): Promise<unknown> => {
    signal.throwIfAborted()
    // There is one such world in each document: whoever asks again gets the same.
    const { executionContextId: contextId } = await translated(
      connection.send("Page.createIsolatedWorld", { frameId: connection.frameId, worldName })
    )
    signal.throwIfAborted()
    const { result, exceptionDetails } = await translated(
      connection.send("Runtime.evaluate", {
        expression,
        contextId,
        returnByValue: true,
        timeout: SCRIPT_LIMIT_MS
      })
    )
    if (!exceptionDetails) return result.value
    throw browserUnavailable(
      "Browser page gave no answer",
      new Error(exceptionDetails.exception?.description ?? exceptionDetails.text)
    )
  }

  const evaluate: PageRelay["evaluate"] = (expression, signal) =>
    evaluateIn(BROWSER_ISOLATED_WORLD_NAME, expression, signal)

  return {
    evaluate,
    read: async (signal) => {
      const expression = pageExpression("readPageText", { maxChars: BROWSER_ENGINE_TEXT_LIMIT })
      const value = await evaluateIn(READ_WORLD_NAME, expression, signal)
      return decodeOrFail(decodePageText, value, "Browser returned an invalid page result")
    },
    snapshot: async (id, options, scopeId, minOrder, signal, protectedId) => {
      const expression = buildIsolatedSnapshotExpression(
        id,
        options,
        scopeId,
        minOrder,
        protectedId
      )
      return validateBrowserSnapshotScriptOutput(await evaluate(expression, signal), id, options)
    },
    act: (signal) => {
      const sendInput: PageInput["sendInput"] = async (
        method,
        params,
        suppressTakeover,
        countAsInput = true
      ) => {
        signal.throwIfAborted()
        if (!isLive) throw new Error("Browser operation interrupted")
        const send = () => translated(connection.send(method, params))
        if (suppressTakeover) {
          await page.withAgentInput(method === "Input.dispatchMouseEvent" ? "mouse" : "key", send)
          return
        }
        if (countAsInput) page.onAgentInput()
        await send()
      }
      return { sendInput, dispatchKey: (keySpec) => dispatchKey(sendInput, keySpec) }
    },
    close: () => {
      if (!isLive) return
      isLive = false
      stopListening()
    }
  }
}

async function dispatchKey(sendInput: PageInput["sendInput"], keySpec: string): Promise<void> {
  const pressed = parsePressKey(keySpec)
  if (!pressed) {
    throw new BrowserOperationError({
      code: BrowserAgentErrorCode.InvalidParams,
      message: `Unsupported key: ${keySpec}`
    })
  }
  const { text, ...key } = pressed
  const down =
    text === undefined ? { type: "rawKeyDown" as const } : { type: "keyDown" as const, text }
  // Marked before it is sent: the watch for the user's own keys would end what sends it.
  await sendInput("Input.dispatchKeyEvent", { ...key, ...down }, true)
  await sendInput("Input.dispatchKeyEvent", { ...key, type: "keyUp" }, false)
}

/** The protocol fails when the page, its document or its process has gone meanwhile. */
async function translated<Value>(answer: Promise<Value>): Promise<Value> {
  try {
    return await answer
  } catch (cause) {
    throw browserUnavailable("Browser operation interrupted", cause)
  }
}
