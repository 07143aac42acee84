/** The part of the package that we use; it brings no types. */
declare module "x11" {
  type Answer<Value> = (error: Error | null, value: Value) => void

  export interface XProperty {
    readonly data: Buffer
  }

  export interface XPointer {
    readonly rootX: number
    readonly rootY: number
  }

  export interface XClient {
    readonly atoms: { readonly ATOM: number; readonly CARDINAL: number; readonly WINDOW: number }
    on(event: "error" | "end", listener: (error: Error) => void): void
    InternAtom(onlyIfExists: boolean, name: string, answer: Answer<number>): void
    GetProperty(
      deletes: number,
      window: number,
      name: number,
      type: number,
      offset: number,
      length: number,
      answer: Answer<XProperty>
    ): void
    ChangeProperty(
      mode: number,
      window: number,
      name: number,
      type: number,
      format: 8 | 16 | 32,
      data: readonly number[]
    ): void
    SendEvent(
      destination: number,
      propagates: number,
      eventMask: number,
      event: Readonly<Record<string, unknown>>
    ): void
    SendClientMessage(
      destination: number,
      window: number,
      type: number,
      format: 8 | 16 | 32,
      data: readonly number[]
    ): void
    MapWindow(window: number): void
    UnmapWindow(window: number): void
    QueryPointer(window: number, answer: Answer<XPointer>): void
  }

  export interface XDisplay {
    readonly client: XClient
    readonly screen: readonly { readonly root: number }[]
  }

  export function createClient(
    options: { readonly display: string; readonly shm: false },
    answer: (error: Error | null | undefined, display: XDisplay) => void
  ): XClient
}
