/** Closes the scope and gives the allowances made inside; `delta` of them count for the outer scope. */
export interface CountingScope {
  readonly end: (delta?: number) => number
}

/** Counts what decoding had to let pass. Decoding is synchronous, so scopes nest and never mix. */
class AllowanceCounter {
  #value = 0
  #openScopes = 0

  readonly start = (): CountingScope => {
    this.#openScopes++
    const valueBefore = this.#value
    return {
      end: (delta) => {
        const made = this.#value - valueBefore
        this.#value = valueBefore + (delta ?? made)
        this.#openScopes--
        if (this.#openScopes === 0) this.#value = 0
        return made
      }
    }
  }

  readonly mark = <Value>(value: Value): Value => {
    this.#value++
    return value
  }
}

const unrecognized = new AllowanceCounter()
const defaultToZero = new AllowanceCounter()

export const startCountingUnrecognized = unrecognized.start
/** For a value of an unexpected form. */
export const markUnrecognized = unrecognized.mark

export const startCountingDefaultToZeroValue = defaultToZero.start
/** For a zero in place of an absent value. */
export const markDefaultToZeroValue = defaultToZero.mark
