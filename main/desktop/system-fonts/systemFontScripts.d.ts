export interface ScriptSupport {
  /** The bit by which a font says that it has the script, in the OS/2 table's list of ranges or code pages. */
  readonly range?: number
  readonly codePage?: number
  /** File names of plain faces, such as systems use for their own menus. */
  readonly plain: RegExp
}
export declare function scriptSupport(script: string): ScriptSupport | undefined
