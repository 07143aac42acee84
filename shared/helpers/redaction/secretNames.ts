/** Words that make a label a count when it ends in a form of "token": "max_token". */
const COUNTER_WORDS = words(`
  average avg budget cached completion context count estimated input limit max maximum min minimum
  num number output prompt reasoning remaining sum thinking total usage used
`)

/** Words that turn "tokens" back into credentials: "refresh_tokens". */
const TOKEN_QUALIFIERS = words(`
  access api auth authentication authorization bearer csrf device id invite oauth personal push
  refresh reset secret security verification xsrf
`)

const SECRET_LAST_WORDS = words(`
  authorization bearer contrasena cookie credential csrf cvc cvv jwt kennwort mnemonic otp passcode
  passphrase passwd password passwort pswd secret senha sig signature token totp xsrf
`)

const SECRET_GLUED_WORDS = words(`
  accesskey accountkey apikey authkey clientkey connectionstring deploykey encryptionkey jsessionid
  licensekey masterkey phpsessid privatekey samlresponse secretkey sessionkey
  sharedkey signingkey storagekey subscriptionkey
`)

/** "token" is no ending of `SECRET_GLUED_SUFFIXES`: "inputtokens" counts. */
const SECRET_GLUED_TOKENS = words(`
  accesstoken apitoken authenticitytoken authtoken bearertoken bottoken csrftoken devicetoken
  githubtoken gitlabtoken idtoken jwttoken npmtoken oauthtoken refreshtoken registrationtoken
  resettoken sastoken sectoken securitytoken sessiontoken usertoken xsrftoken
`)

const SECRET_GLUED_SUFFIXES = ["apikey", "passphrase", "passwd", "password", "secret"]

const SECRET_LAST_TWO_WORDS = phrases(`
  access key, account key, admin pw, api key, auth code, auth key, authorization code, backup code,
  client assertion, client key, code verifier, connection string, db pw, decryption key, deploy key,
  device code, encryption key, functions key, gh pat, github pat, gitlab pat, license key,
  master key, password hash, private key, recovery code, recovery phrase, saml assertion,
  saml response, secret data, secret key, secret string, secret value, security code, seed phrase,
  session key, shared key, signing key, storage key, subscription key, token value, verification code
`)

const SECRET_LAST_THREE_WORDS = phrases(`
  client key data, mot de passe, one time code, pre shared key, secret key base,
  two factor code
`)

/** Page marks, parser and model vocabulary, and names of stored secrets: none opens a door. */
const REFERENCE_LAST_TWO_WORDS = phrases(`
  bos token, cancel token, cancellation token, cls token, color token, continuation token,
  cursor token, delta token, design token, end token, eos token, existing secret, first token,
  idempotency token, image secret, last token, mask token, next token, pad token, page token,
  per token, pull secret, sep token, special token, start token, stop token, sync token, tls secret,
  unexpected token, unk token
`)

/** Words that a blank may part from the rest of a name in running text: "API key", "first token". */
export const PHRASE_WORDS: readonly string[] = [
  ...new Set(
    [...SECRET_LAST_TWO_WORDS, ...SECRET_LAST_THREE_WORDS, ...REFERENCE_LAST_TWO_WORDS].flatMap(
      (phrase) => phrase.split(" ").slice(0, -1)
    )
  )
]

/** Whether a key, field, variable or flag of this name holds a secret. */
export function isSecretKey(key: string): boolean {
  const words = keyWordsWithoutNumber(key)
  const finalWord = words.at(-1) ?? ""
  const lastWord = SECRET_LAST_WORDS.has(finalWord) ? finalWord : singular(finalWord)
  const ending = (length: number) => [...words.slice(-length, -1), lastWord].join(" ")

  if (REFERENCE_LAST_TWO_WORDS.has(ending(2))) return false
  return (
    SECRET_LAST_WORDS.has(lastWord) ||
    SECRET_GLUED_WORDS.has(lastWord) ||
    SECRET_GLUED_TOKENS.has(lastWord) ||
    SECRET_GLUED_SUFFIXES.some((suffix) => lastWord.endsWith(suffix)) ||
    SECRET_LAST_TWO_WORDS.has(ending(2)) ||
    SECRET_LAST_THREE_WORDS.has(ending(3)) ||
    // Alone, "pwd" is the shell's working folder and "pass" a test result.
    (words.length > 1 && (finalWord === "pwd" || finalWord === "pass")) ||
    (key.startsWith("_") && lastWord === "auth")
  )
}

/** Whether a label counts tokens or signatures, so that a plain number under it is no secret. */
export function isCountLabel(label: string): boolean {
  const words = keyWordsWithoutNumber(label)
  const lastWord = words.at(-1) ?? ""
  const counts =
    lastWord === "tokens" ||
    lastWord === "sigs" ||
    (singular(lastWord) === "token" && words.some((word) => COUNTER_WORDS.has(word)))
  return counts && !words.slice(0, -1).some((word) => TOKEN_QUALIFIERS.has(word))
}

/** The words of a key, with "token2" and "token_2" both ending in "token". */
export function keyWordsWithoutNumber(key: string): string[] {
  const words = keyWords(key).filter((word) => !/^\d+$/.test(word))
  const lastWord = words.pop()
  return lastWord === undefined ? [] : [...words, lastWord.replace(/\d+$/, "")]
}

/** "X-Api-Key", "apiKey", "API key" and "APIKey_v2" all give "api", "key". */
export function keyWords(key: string): string[] {
  const parted = key.replace(/([a-z\d])([A-Z])|([A-Z])([A-Z][a-z])/g, "$1$3 $2$4")
  const words = parted.toLowerCase().match(/[\p{L}\d]+/gu) ?? []
  return words.filter((word) => !/^v\d+$/.test(word))
}

function singular(word: string): string {
  return word.endsWith("s") && !word.endsWith("ss") ? word.slice(0, -1) : word
}

function words(list: string): ReadonlySet<string> {
  return new Set(list.trim().split(/\s+/))
}

function phrases(list: string): ReadonlySet<string> {
  return new Set(list.trim().split(/,\s+/))
}
