/** The zeros of scripts with digits of their own. The other nine digits follow each. */
const zeros = [...'٠۰०๐໐၀០０'].map((zero) => zero.charCodeAt(0))

/** Numbers as the server reads them: "١٢٣" and "１２３" are 123. */
export const asciiDigits = (text: string): string =>
  text.replaceAll(/\p{Nd}/gu, (digit) => {
    const code = digit.charCodeAt(0)
    const zero = zeros.find((zero) => code >= zero && code < zero + 10)
    return zero === undefined ? digit : String(code - zero)
  })
