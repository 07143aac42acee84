import { Schema } from "effect"

/** Somebody else who vouches for people: a social account, or a company's own sign-in. */
export const SignInProvider = Schema.Struct({
  /** Its name, for people. */
  label: Schema.String,
  method: Schema.Literals(["oidc", "saml"]),
  /** Its id. */
  provider: Schema.String
})
export type SignInProvider = typeof SignInProvider.Type

export const twoFactorMethods = ["totp", "backup_code"] as const
export type TwoFactorMethod = (typeof twoFactorMethods)[number]

const providers = Schema.Array(SignInProvider)

/** What the sign-in panel asks for. */
export const SignInStep = Schema.Union([
  Schema.Struct({
    screen: Schema.Literal("identifier"),
    method: Schema.Literal("login"),
    providers,
    ssoRequired: Schema.Boolean
  }),
  Schema.Struct({
    screen: Schema.Literal("login_methods"),
    method: Schema.Literal("login"),
    identifier: Schema.String,
    passwordAvailable: Schema.Boolean,
    providers,
    ssoRequired: Schema.Boolean
  }),
  Schema.Struct({
    screen: Schema.Literal("registration"),
    method: Schema.Literal("register"),
    /** Empty when none is known. */
    email: Schema.String,
    providers
  }),
  Schema.Struct({
    screen: Schema.Literal("verification"),
    /** Where the code went, when the service says so. */
    email: Schema.NullOr(Schema.String)
  }),
  Schema.Struct({
    screen: Schema.Literal("two_factor"),
    methods: Schema.Array(Schema.Literals(twoFactorMethods))
  })
])
export type SignInStep = typeof SignInStep.Type

/** What the identity service has to say about a step. */
export const SignInMessage = Schema.Struct({
  /** The service's number for this text, by which the page may find a better one. */
  id: Schema.Number,
  type: Schema.Literals(["info", "error", "success"]),
  text: Schema.String,
  /** The input that it is about, such as "password". */
  field: Schema.NullOr(Schema.String)
})
export type SignInMessage = typeof SignInMessage.Type
