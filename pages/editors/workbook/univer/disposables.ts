export interface Disposable {
  dispose(): void
}

/** Gathers what has to end with a mounted workbook. All of it ends, also when something fails. */
export function createUniverDisposables() {
  let disposables: Disposable[] = []
  return {
    add(disposable: Disposable | null | undefined): void {
      if (disposable) disposables.push(disposable)
    },
    dispose(): void {
      const ending = disposables
      disposables = []
      const failures: unknown[] = []
      for (const disposable of ending) {
        try {
          disposable.dispose()
        } catch (error) {
          failures.push(error)
        }
      }
      if (failures.length > 0) throw failures[0]
    }
  }
}

interface PendingDisposal extends Disposable {
  readonly timer: ReturnType<typeof setTimeout>
}

const pendingDisposals = new Map<HTMLElement, PendingDisposal>()

interface MountedGrid {
  /** Around `host`. The next workbook comes into it. */
  readonly container: HTMLElement
  readonly host: HTMLElement
  readonly univer: Disposable
}

/** The grid draws its menus with the page's own framework, so it can't end in the middle of a rendering. */
export function disposeUniverAfterReactRender({ container, host, univer }: MountedGrid): void {
  pendingDisposals.get(container)?.dispose()
  const dispose = (): void => {
    clearTimeout(timer)
    if (pendingDisposals.get(container) !== pending) return
    pendingDisposals.delete(container)
    univer.dispose()
    host.remove()
  }
  const timer = setTimeout(dispose)
  const pending = { dispose, timer }
  pendingDisposals.set(container, pending)
}
