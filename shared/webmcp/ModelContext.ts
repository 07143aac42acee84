/** `document.modelContext`, the browser's own or ours. */
export interface ModelContext extends EventTarget {
  /** The tool goes when the signal among the options is aborted. */
  registerTool(tool: unknown, options?: RegisterOptions): Promise<void>
  /** The tools that this document may use: its own, and those that other frames show it. */
  getTools(options?: GetToolsOptions): Promise<readonly ListedTool[]>
  /** Gives what the tool answers: a text as it is, all else as JSON. */
  executeTool(tool: ListedTool, input?: object, options?: ExecuteOptions): Promise<string>
}

export interface ListedTool {
  readonly name: string
  readonly title: string
  readonly description: string
  readonly inputSchema?: object | undefined
  readonly outputSchema?: object | undefined
  readonly origin: string
}

export interface RegisterOptions {
  /** Origins that see the tool besides the document's own. */
  readonly exposedTo?: readonly string[]
  readonly signal?: AbortSignal
}
export interface GetToolsOptions {
  /** Origins whose tools are wanted besides the document's own. */
  readonly fromOrigins?: readonly string[]
}
export interface ExecuteOptions {
  readonly signal?: AbortSignal
}
