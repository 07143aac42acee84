/*
 * Runs modules over one workbook in lockstep, so that its sheets are walked through once however
 * many modules there are. The workbook is read first, then every runner is opened, given each
 * worksheet in turn, and finished. Runners write their failures into one shared list, which is
 * returned with the outputs.
 */
import {
  type XlsxModuleDefinition,
  type XlsxModuleFailure,
  type XlsxModuleKind,
  type XlsxModuleResult,
  XlsxModuleRunner
} from "./XlsxModuleRunner.ts"
import { XlsxPackage } from "./XlsxPackage.ts"
import { readXlsxWorkbook } from "./XlsxWorkbook.ts"

type Modules = Readonly<Record<string, XlsxModuleDefinition<unknown>>>
type NoModules = Readonly<Record<string, never>>
/**
 * Recovers a module's output type, so that each name in the result has the type of its own module.
 */
type OutputOf<Module> = Module extends XlsxModuleDefinition<infer Output> ? Output : never

export interface XlsxValidationOptions<Extensions extends Modules, Projections extends Modules> {
  /** What a workbook may have beside its cells, by names of their caller. */
  readonly extensions?: Extensions
  /** Views of the workbook. */
  readonly projections?: Projections
}

export interface XlsxValidation<Extensions extends Modules, Projections extends Modules> {
  readonly extensions: {
    readonly [Name in keyof Extensions]: XlsxModuleResult<OutputOf<Extensions[Name]>>
  }
  readonly projections: { readonly [Name in keyof Projections]: OutputOf<Projections[Name]> }
  /** Of modules that were replaced by their fallbacks, in the order in which they failed. */
  readonly diagnostics: readonly XlsxModuleFailure[]
}

/** Reads a workbook once, for all modules. Rejects with an `XlsxRefusalError` for one that can't be read. */
export async function validateXlsxPackage<
  Extensions extends Modules = NoModules,
  Projections extends Modules = NoModules
>(
  bytes: Uint8Array,
  { extensions, projections }: XlsxValidationOptions<Extensions, Projections>
): Promise<XlsxValidation<Extensions, Projections>> {
  const diagnostics: XlsxModuleFailure[] = []
  const createRunners = (kind: XlsxModuleKind, modules: Modules = {}) =>
    Object.entries(modules).map(
      ([name, definition]) => new XlsxModuleRunner(kind, name, definition, diagnostics)
    )
  const extensionRunners = createRunners("extension", extensions)
  const projectionRunners = createRunners("projection", projections)
  // Projections come first in every phase. With projection "one", extension "two" and two sheets,
  // the calls go one, two for the first sheet, then one, two for the second.
  const runners = [...projectionRunners, ...extensionRunners]

  // Before any module is opened: a workbook that is refused here leaves no session behind.
  const workbook = await readXlsxWorkbook(new XlsxPackage(bytes))
  for (const runner of runners) await runner.open(workbook)
  for (const worksheet of workbook.worksheets) {
    for (const runner of runners) {
      // The part's name tells a failure where it happened. A session without `readWorksheet` just
      // skips the sheets.
      await runner.guard(worksheet.part.name, (session) => session.readWorksheet?.(worksheet))
    }
  }
  // Keyed by runner, since an extension and a projection may have the same name.
  const results = new Map<XlsxModuleRunner<unknown>, XlsxModuleResult<unknown>>()
  for (const runner of runners) results.set(runner, await runner.finish())
  // Extensions keep their status beside the output. Projections give the output alone, so a
  // fallback among them shows only in `diagnostics`.
  const validation: XlsxValidation<Modules, Modules> = {
    extensions: Object.fromEntries(
      extensionRunners.map((runner) => [runner.name, results.get(runner)!])
    ),
    projections: Object.fromEntries(
      projectionRunners.map((runner) => [runner.name, results.get(runner)!.output])
    ),
    diagnostics
  }
  // `Object.fromEntries` forgets which name has which type, so the cast restores what the runners
  // were built from.
  return validation as XlsxValidation<Extensions, Projections>
}
