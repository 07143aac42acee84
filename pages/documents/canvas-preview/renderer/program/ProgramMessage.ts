import type { ProjectScripts } from "../project/compileProject.ts"

/** What a program's frame has to run. */
export interface ProjectProgram {
  readonly scripts: ProjectScripts
  /** The path of the file that starts the others. */
  readonly entryPoint: string
  /** Addresses by the names that projects import. */
  readonly libraries: Readonly<Record<string, string>>
}

/** What a program's frame tells the renderer. The program can say the same, so nothing depends on it. */
export type ProgramMessage =
  | { readonly type: "programDrawn" }
  | {
      readonly type: "programFailed"
      readonly message: string
      /** None for a page, which is one text. */
      readonly file?: string
      readonly line?: number
    }
  /** Somebody has pressed a link that leads out of it. */
  | { readonly type: "linkPressed"; readonly address: string }
  /** It has asked for something that no program gets here, and that would otherwise just not happen. */
  | { readonly type: "wishRefused"; readonly wish: "question" | "file" }
  | { readonly type: "pong" }
