import type { XlsxWorkbook, XlsxWorksheet } from "./XlsxWorkbook.ts"

/** Something that is made of a workbook while it is read. */
export interface XlsxModuleDefinition<Output> {
  /** Without a required module there is no result; another one is replaced by its fallback. */
  readonly failureMode: "required" | "best-effort"
  createFallback(): Output
  /** Before the sheets. It may read other parts already. */
  openSession(
    workbook: XlsxWorkbook
  ): XlsxModuleSession<Output> | Promise<XlsxModuleSession<Output>>
}

export interface XlsxModuleSession<Output> {
  /** Called for one sheet after the other, in the order of their tabs. */
  readWorksheet?(worksheet: XlsxWorksheet): void | Promise<void>
  finish(): Output | Promise<Output>
}

export type XlsxModuleKind = "extension" | "projection"

export interface XlsxModuleFailure {
  readonly moduleKind: XlsxModuleKind
  readonly moduleName: string
  /** The part that it was reading; none when it failed at its end. */
  readonly entryName: string | undefined
  readonly error: unknown
}

export interface XlsxModuleResult<Output> {
  readonly output: Output
  readonly status:
    | { readonly status: "completed" }
    | { readonly status: "failed"; readonly diagnostic: XlsxModuleFailure }
}

/** Takes one module through one read. After its first failure it sees nothing more. */
export class XlsxModuleRunner<Output> {
  readonly kind: XlsxModuleKind
  readonly name: string
  readonly definition: XlsxModuleDefinition<Output>
  /** Shared by all modules of the read. */
  readonly diagnostics: XlsxModuleFailure[]
  session: XlsxModuleSession<Output> | undefined
  failure: XlsxModuleFailure | undefined

  constructor(
    kind: XlsxModuleKind,
    name: string,
    definition: XlsxModuleDefinition<Output>,
    diagnostics: XlsxModuleFailure[]
  ) {
    this.kind = kind
    this.name = name
    this.definition = definition
    this.diagnostics = diagnostics
  }

  async open(workbook: XlsxWorkbook): Promise<void> {
    try {
      this.session = await this.definition.openSession(workbook)
    } catch (error) {
      this.fail(workbook.part.name, error)
    }
  }

  async guard<Result>(
    entryName: string | undefined,
    work: (session: XlsxModuleSession<Output>) => Result | Promise<Result>
  ): Promise<Result | undefined> {
    if (this.failure || !this.session) return undefined
    try {
      return await work(this.session)
    } catch (error) {
      this.fail(entryName, error)
      return undefined
    }
  }

  fail(entryName: string | undefined, error: unknown): void {
    if (this.definition.failureMode === "required") throw error
    this.failure = { moduleKind: this.kind, moduleName: this.name, entryName, error }
    this.diagnostics.push(this.failure)
    this.session = undefined
  }

  async finish(): Promise<XlsxModuleResult<Output>> {
    const output = await this.guard(undefined, (session) => session.finish())
    if (!this.failure) return { output: output as Output, status: { status: "completed" } }
    if (this.definition.failureMode !== "best-effort") {
      throw new Error("Required XLSX modules cannot create fallback values.")
    }
    return {
      output: this.definition.createFallback(),
      status: { status: "failed", diagnostic: this.failure }
    }
  }
}
