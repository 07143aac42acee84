/** An answer of the identity service that is no success. */
export class Refusal extends Error {
  readonly status: number
  readonly body: object

  constructor(status: number, body: object) {
    super(`Refused with ${status}`)
    this.status = status
    this.body = body
  }

  /** In the service's form for errors that are no flow. */
  static error(status: number, id: string, more: object = {}): Refusal {
    return new Refusal(status, { error: { id, code: status, message: id }, ...more })
  }
}
