/** Distinguishes orders to the director from ideas for a film. */
import { capital } from '../agent/capital'

const polite = String.raw`(?:(?:hi|hey|hello|ok(?:ay)?|please|bitte|hallo|can you|could you|would you|will you|i want you to|i(?:['’]d| would) like you to|kannst du|könntest du|maybe|just|now|then)[, ]+)`
const verbs = String.raw`(?:make|change|turn|set|put|add|give|remove|delete|drop|cut|replace|swap|move|use|take|show|draw|film|shoot|create|let|do|mach|änder|ersetz|entfern|lösch|streich|nimm|gib|füg|setz|zeig|zeichne|dreh|verleg)\p{L}*`
const objects = String.raw`(?:me|us|it|this|that|these|them|him|her|his|their|the|a|an|some|more|my|our|one|mir|uns|es|das|den|die|der|dem|ihn|sie|ihr|ein\p{L}*|mehr|mein\p{L}*)`

const orders = new RegExp(
  String.raw`^\W*(?:${polite}+|${polite}*${verbs} ${objects}\b)|^(?:请|麻烦|帮我|给我|能不能|可以)?(?:把|将|换成|改成|改到|加上|去掉|删掉|不要|让)|^(?:请|麻烦|帮我|给我|能不能)|^(?:من فضلك |هل يمكنك )*(?:اجعل|أضف|غيّر|غير|احذف|أزل|ضع|ارسم|صوّر|انقل|بدّل)`,
  'iu',
)

export const isOrder = (text: string): boolean => orders.test(text.trim())

/** The beginning of "Make me a film about …". */
const requests = new RegExp(
  String.raw`^\W*${polite}*(?:(?:i (?:want|need|would like)|i['’]d like|let['’]?s|ich (?:will|möchte|hätte gern\p{L}*)) )?(?:(?:to )?(?:make|create|film|shoot|do|give|show|have|mach|dreh|film)\p{L}* )?(?:(?:me|us|mir|uns) )?(?:(?:a|an|the|some|my|ein\p{L}*|das) )?(?:(?:\p{L}+ )?(?:film|video|clip|movie|mv|musikvideo)s?)(?: (?:for (?:it|this|me|this song|my song)|dafür))? ?(?:about|of|where|in which|with|showing|über|von|mit|,|:)? *|^(?:请|麻烦)?(?:帮我|给我|我想|我要)?(?:拍|做|来|制作|生成)(?:一?[个部段条])?(?:关于)?|^(?:من فضلك )?(?:اصنع|أنشئ|صوّر|أريد)(?: لي)? (?:فيلمًا|فيلما|فيديو|فيلم) ?(?:عن)? *`,
  'iu',
)

/** Removes the request from an idea. */
export const withoutRequest = (text: string): string => text.trim().replace(requests, '')

/** The idea as a title; empty if the text is only an order. */
export function subjectOf(text: string): string {
  const subject = withoutRequest(text)
  return isOrder(subject) ? '' : capital(subject)
}
