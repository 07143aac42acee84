/** What a use of a tool touches. */
export type Access =
  /** Nothing that is anybody else's. */
  | { readonly kind: "none" }
  /** `path` is absolute and free of links. */
  | { readonly kind: "read" | "write"; readonly path: string }
  | { readonly kind: "command"; readonly command: string }
  /** A tool of another program. `target` is whom it concerns there, such as a web site. */
  | {
      readonly kind: "call"
      readonly input: object
      readonly target?: string
      /** No grant covers it. */
      readonly isNewEachTime?: boolean
    }
