/** Inherits nothing, so that "__proto__" and "constructor" are names like any other. */
export const BareObject = function () {} as unknown as new <Value>() => Record<string, Value>
BareObject.prototype = Object.create(null)
