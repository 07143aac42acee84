/*
 * Sets up a spreadsheet grid in a host element, with formulas computed in a worker, storage in
 * memory and conditional formats that are only drawn. `createGrid` builds it empty, `open` puts a
 * workbook in, and `dispose` ends both grid and worker. Importing the file has an effect of its
 * own: it extends the grid's workbook class with a method that tells where the cells lie in the
 * window.
 */
import { type DependencyOverride, ILocalStorageService, type IWorkbookData } from "@univerjs/core"
import {
  ALL_IMPLEMENTED_FUNCTIONS,
  ALL_IMPLEMENTED_FUNCTIONS_SET,
  CalculationMode,
  FormulaRefRangeService,
  FUNCTION_LIST,
  SetArrayFormulaDataMutation,
  SetSuperTableMutation,
  SHEET_VIEWPORT_KEY,
  UniverSheetsCorePreset,
  UniverUIPlugin
} from "@univerjs/preset-sheets-core"
import { createUniver, type FUniver, type IPreset } from "@univerjs/presets"
import * as sheets from "@univerjs/sheets"
import { UniverSheetsConditionalFormattingPlugin } from "@univerjs/sheets-conditional-formatting"
import { UniverSheetsConditionalFormattingUIPlugin } from "@univerjs/sheets-conditional-formatting-ui"
import * as sheetsUi from "@univerjs/sheets-ui"
import { FWorkbook } from "@univerjs/sheets/facade"
import type { ArgumentCounts, UniverFormulaData } from "#engines/spreadsheet/index.ts"
import type { Rect } from "../overlays/placedRect.ts"
import { getGridService, getRenderUnit } from "../univer/renderUnit.ts"
import {
  createSpreadsheetUniverContract,
  type SpreadsheetUniverContract
} from "../univer/univerContract.ts"
import { withUniverSpreadsheetAppearance } from "./appearance.ts"
import { readGridTheme } from "./gridTheme.ts"
import { hiddenMenus } from "./hiddenMenus.ts"
import { keepForNextWorker } from "./keepForNextWorker.ts"
import { leaveOutChoices } from "./leaveOutChoices.ts"
import { MemoryStorage } from "./MemoryStorage.ts"
import { startFormulaWorker } from "./startFormulaWorker.ts"
import type { UniverWords } from "./univerLocales.ts"
import "./grid.css"

/** The grid lacks the place of its cells in the window. */
class WithMainGridRect extends FWorkbook {
  getMainGridClientRect(): Rect | null {
    const unit = getRenderUnit(this)
    const canvas = unit?.engine.getCanvasElement()?.getBoundingClientRect()
    const view = unit?.scene.getViewport(SHEET_VIEWPORT_KEY.VIEW_MAIN)
    if (!canvas || !view) return null
    // The bars for scrolling lie over the last cells.
    const barSize = view.getScrollBar()?.barSize ?? 0
    // The viewport is placed relative to the canvas, the canvas relative to the window: with the
    // canvas at 100 and the view at 46, the cells begin at 146. A view 800 wide with a bar of 10
    // leaves 790, and one smaller than its bar gives 0, not less.
    return {
      left: canvas.left + view.left,
      top: canvas.top + view.top,
      width: Math.max(0, (view.width ?? 0) - barSize),
      height: Math.max(0, (view.height ?? 0) - barSize)
    }
  }
}
FWorkbook.extend(WithMainGridRect)

/** Draws the rules of a file and leaves them alone: their menu and their reactions to pasted cells stay away. */
class DrawnConditionalFormats extends UniverSheetsConditionalFormattingUIPlugin {
  override onStarting(): void {
    // The grid would cut them to pieces wherever a cell moves.
    getGridService(this, FormulaRefRangeService).registerRangeFormula = () => ({ dispose() {} })
    super.onStarting()
  }
  override onReady(): void {}
  override onRendered(): void {}
}

/** The preset takes no services for its interface. */
const withOwnServices = ({ plugins }: IPreset): IPreset => ({
  plugins: plugins.map((plugin) => {
    // Presets list a plugin either as a bare class or as a pair with its configuration. Only the
    // one for the interface is rebuilt, and it keeps its other settings.
    const [own, config] = Array.isArray(plugin) ? plugin : [plugin]
    return own === UniverUIPlugin ? [own, { ...config, override: ownServices }] : plugin
  })
})

const ownServices: DependencyOverride = [[ILocalStorageService, { useClass: MemoryStorage }]]

export interface GridOptions {
  readonly host: HTMLElement
  readonly words: UniverWords
  /** How numbers and dates are written, such as "de-AT". */
  readonly numberLocale: string
  /**
   * Read when the grid is created and again for each workbook opened, always with the value given
   * at creation.
   */
  readonly isDark: boolean
}

export interface OpenOptions {
  readonly isRecalculated: boolean
  readonly formulaData: UniverFormulaData
}

/** The grid, before it has a workbook. */
export interface Grid {
  readonly api: FUniver
  readonly contract: SpreadsheetUniverContract
  open(workbook: IWorkbookData, options: OpenOptions): FWorkbook
  dispose(): void
}

/** Functions that the grid can compute. */
export const isImplementedFunction = (name: string): boolean =>
  ALL_IMPLEMENTED_FUNCTIONS_SET.has(name)

/** How many arguments a function takes. The grid's two lists differ at some, so the wider answer holds. */
export function getArgumentCounts(name: string): ArgumentCounts | undefined {
  const parameters = FUNCTION_LIST.find(
    ({ functionName }) => functionName === name
  )?.functionParameter
  const Executor = ALL_IMPLEMENTED_FUNCTIONS.find(([, own]) => own === name)?.[0]
  if (!parameters || !Executor) return undefined
  const { minParams, maxParams } = new Executor(name)
  // If one list asks for at least 1 argument and the other marks 2 as required, `least` is 1. With
  // a maximum of 3 in one and 5 parameters in the other, `most` is 5, and a parameter that repeats
  // lifts the limit altogether. A function that is missing from either list has no answer.
  const isEndless = parameters.some(({ repeat }) => repeat)
  return {
    least: Math.min(minParams, parameters.filter(({ require }) => require).length),
    most: isEndless ? Number.POSITIVE_INFINITY : Math.max(maxParams, parameters.length)
  }
}

/** Everything of the grid comes with this file, which is loaded with the first workbook. */
export function createGrid({ host, words, numberLocale, isDark }: GridOptions): Grid {
  // The worker needs a callback that exists only once the grid does, and the grid needs the
  // worker's port. The arrow function breaks the circle: it looks up `informWorker` when called,
  // whereas passing the constant itself would throw here. It must not be called before that
  // constant is set.
  const formulaWorker = startFormulaWorker(numberLocale, () => informWorker())
  const { univer, univerAPI: api } = createUniver({
    locale: words.locale,
    locales: words.locales,
    theme: readGridTheme(),
    darkMode: isDark,
    presets: [
      withOwnServices(
        UniverSheetsCorePreset({
          container: host,
          workerURL: formulaWorker.port,
          disableAutoFocus: true,
          ribbonType: "simple",
          menu: hiddenMenus,
          sheets: { isRowStylePrecedeColumnStyle: true },
          footer: { menus: false }
        })
      )
    ],
    plugins: [
      [UniverSheetsConditionalFormattingPlugin, {}],
      [DrawnConditionalFormats, {}]
    ]
  })
  const informWorker = keepForNextWorker(api)
  return {
    api,
    contract: createSpreadsheetUniverContract(sheets, sheetsUi),
    // The calculation mode is set before the workbook is created, as it governs what happens on
    // opening: everything is computed anew, or the results from the file stand. Tables and array
    // results refer to the workbook's sheets and so follow after it. Their commands run
    // synchronously, so they are in place when the caller gets the workbook.
    open(workbook, { isRecalculated, formulaData }) {
      api
        .getFormula()
        .setInitialFormulaComputing(
          isRecalculated ? CalculationMode.FORCED : CalculationMode.NO_CALCULATION
        )
      const opened = api.createWorkbook(withUniverSpreadsheetAppearance(workbook, isDark))
      leaveOutChoices(api)
      for (const table of formulaData.tables) {
        api.syncExecuteCommand(SetSuperTableMutation.id, table)
      }
      if (formulaData.arrays) {
        api.syncExecuteCommand(SetArrayFormulaDataMutation.id, formulaData.arrays)
      }
      return opened
    },
    dispose() {
      // The grid goes first, while its worker is still there. The other way round, it would be
      // left for a moment with a port that nobody answers.
      univer.dispose()
      formulaWorker.end()
    }
  }
}
