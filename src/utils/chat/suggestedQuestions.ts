/** The follow-up questions that an agent writes as a JSON list at the end of its reply. */
import { matchingBracketEnd, parseBrokenJson } from './brokenJson'

export interface SuggestedQuestionsMatch {
  /** The questions and the line that leads to them take up the text from `start` up to `end`. */
  start: number
  end: number
  questions: string[]
}

export const questionPromptPattern =
  /【你觉得呢[？?]?|或在下方说说|【你的选择|接下来你想怎么[玩做改]|下一步你想|你想怎么(?:调整|继续|修改|优化)|请选择/i

/** Largest distance from the end of a reply at which its questions may begin. */
const WINDOW = 1500
const FENCE = '```'

/** Section marks such as "[Soft piano, warm strings]" are no lists: their items have no quotes. */
const isQuotedList = (text: string) => /^\[\s*["'“‘]/.test(text)

function readQuestions(json: string): string[] | undefined {
  const list = isQuotedList(json) ? parseBrokenJson(json) : undefined
  if (!Array.isArray(list) || list.length < 2 || list.length > 5) return undefined
  if (!list.every((question) => typeof question === 'string' && question)) return undefined
  return list.join('').length / list.length > 5 ? list : undefined
}

/** Finds the start of the questions, with their lead-in line. */
function startWithPrompt(text: string, start: number): number {
  const before = text.slice(0, start).trimEnd()
  const lineBreak = before.lastIndexOf('\n')
  return questionPromptPattern.test(before.slice(lineBreak + 1)) ? Math.max(0, lineBreak) : start
}

export function extractSuggestedQuestions(text: string): SuggestedQuestionsMatch | undefined {
  const windowStart = text.length - WINDOW
  let found: SuggestedQuestionsMatch | undefined

  const consider = (json: string, start: number, end: number) => {
    const questions = readQuestions(json)
    if (questions) found = { start: startWithPrompt(text, start), end, questions }
  }

  const marks = /```|[{[]/g
  for (let mark = marks.exec(text); mark; mark = marks.exec(text)) {
    const start = mark.index
    if (mark[0] === FENCE) {
      const close = text.indexOf(FENCE, start + FENCE.length)
      if (close < 0) break
      const body = text.slice(start + FENCE.length, close)
      marks.lastIndex = close + FENCE.length
      if (start < windowStart) continue
      consider(body.replace(/^\s*(?:json\s*)?/i, '').trim(), start, marks.lastIndex)
    } else {
      const end = matchingBracketEnd(text, start)
      if (end === undefined) break // the list or object is still being written
      marks.lastIndex = end
      if (mark[0] === '{' || start < windowStart) continue
      const line = text.slice(text.lastIndexOf('\n', start) + 1, start)
      if (!line.trim() || questionPromptPattern.test(line)) {
        consider(text.slice(start, end), start, end)
      }
    }
  }
  return found
}
