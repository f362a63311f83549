/** Singing voices that users clone from their own: paid for when the request is accepted, ready after a while. */
import { type Context, Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, type Fields, mapPage, pageOf, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import { type CreditCharge, refundCredits, spendCredits } from '../world/credits'
import type { User } from '../world/types'
import { audioUrl, serverTime, songRecord, songsOf } from '../world/views'
import { DAY, newId, personNamed, songWithScene } from '../world/world'
import { globalConfig } from './config'
import { tierLevelOf } from '../world/membership'
import { storedBytes } from './objectStore'
import { texts } from '../texts'

/**
 * Multiplied by the pace wherever it is used: at a pace of 0.5 a voice is ready after 10 seconds.
 */
const SHAPING_MS = 20_000
const MOST_VOICES = 5
const SHORTEST_S = 10
const LONGEST_S = 180
const LONGEST_NAME = 20
const LARGEST_SAMPLE = 8 * 1024 * 1024

const full: OwnRefusal = [
  'USER_VOICE_LIMIT_REACHED',
  texts(
    'You have {0} voices. Delete one first',
    '最多可保存 {0} 个音色，请先删除不用的音色',
    'Du hast {0} Stimmen. Lösch zuerst eine',
    'لديك {0} أصوات. احذف واحدًا أولًا',
  ).with(MOST_VOICES),
]
const badLength: OwnRefusal = [
  'USER_VOICE_AUDIO_DURATION_INVALID',
  texts(
    'A sample is between 10 seconds and 3 minutes long',
    '音频时长应为 10 秒至 3 分钟',
    'Eine Probe dauert 10 Sekunden bis 3 Minuten',
    'مدة العيّنة من 10 ثوانٍ إلى 3 دقائق',
  ),
]
const unreadable: OwnRefusal = [
  'USER_VOICE_AUDIO_INACCESSIBLE',
  texts(
    'The sample can’t be read',
    '音频无法读取',
    'Die Probe lässt sich nicht lesen',
    'تعذّرت قراءة العيّنة',
  ),
]
const otherContent: OwnRefusal = [
  'USER_VOICE_REQUEST_FAILED',
  texts(
    'This request was used for another voice',
    '请求已失效，请重新提交',
    'Diese Anfrage gehörte zu einer anderen Stimme',
    'استُخدم هذا الطلب لصوت آخر',
  ),
]

interface Voice {
  id: number
  userId: number
  name: string
  source: 'record' | 'upload' | 'song'
  audioUrl: string
  /**
   * The part of the song to take the voice from, in seconds. Set only when the source is a song.
   */
  clip?: { song_id: number; vocal_start_s: number; vocal_end_s: number }
  /**
   * The status isn't stored. It follows from this time, the clock and the flaw.
   */
  startedAt: number
  /** The fault that will be found in the sample once the voice is processed. */
  flaw?: string
  /**
   * What was paid, kept for a refund. The voices that exist from the start have none, so nothing
   * is paid back for them.
   */
  charge?: CreditCharge
  /** The request that made the voice, and its content. */
  requestId?: string
  /**
   * The fields in CONTENT as JSON, as they were first sent. Renaming the voice leaves it alone, so
   * a repeat of the request is still recognised afterwards.
   */
  content?: string
}

/** Newest first. */
const voices = areaState((world): Voice[] => {
  const noor = personNamed(world, 'noor')
  const hands = songWithScene(world, 'snow')
  const roof = songWithScene(world, 'roof')
  const clip = { song_id: roof.id, vocal_start_s: 24, vocal_end_s: 54 }
  const voice = (daysAgo: number, facts: Pick<Voice, 'name' | 'source' | 'audioUrl' | 'clip'>) => ({
    id: newId(world),
    userId: noor.id,
    startedAt: world.startedAt - daysAgo * DAY,
    ...facts,
  })
  // The order matters, as new voices are put in front: 2 days old comes before 16.
  return [
    voice(2, { name: 'Close to the window', source: 'song', audioUrl: audioUrl(roof), clip }),
    voice(16, {
      name: 'Kitchen, late',
      source: 'record',
      audioUrl: audioUrl(hands).replace('.wav', '.voice.wav'),
    }),
  ]
})

/**
 * No timer ends the processing. Each call compares the clock anew, and at exactly SHAPING_MS times
 * the pace the voice is done.
 */
const isShaping = (local: Local, { startedAt }: Voice) =>
  local.now() - startedAt < SHAPING_MS * local.pace

function voiceRecord(local: Local, voice: Voice) {
  const { id, name, source, clip, flaw } = voice
  // The flaw is known from the start but stays hidden until the processing is over, so a bad
  // sample first shows as 'processing' and then as 'failed'.
  const status = isShaping(local, voice) ? 'processing' : flaw ? 'failed' : 'succeeded'
  // Calculated from the start, not taken from the clock, so it stays the same however often a
  // client asks.
  const completedAt = serverTime(voice.startedAt + SHAPING_MS * local.pace)
  return {
    id,
    name,
    status,
    original_audio_url: voice.audioUrl,
    request_audio_url: voice.audioUrl,
    audio_source_from: source,
    ext: { source, ...clip },
    identity_image_url: '',
    error_code: status === 'failed' ? flaw : '',
    error_message: '',
    completed_at: status === 'processing' ? '' : completedAt,
    updated_at: status === 'processing' ? serverTime(voice.startedAt) : completedAt,
  }
}

/** Returns the user's voices, and refunds those that have failed. */
function voicesOf(local: Local, { id }: User): Voice[] {
  const own = voices(local).filter(({ userId }) => userId === id)
  // Refunds happen when somebody looks, as nothing runs at the moment a voice fails. The charge
  // stays on the voice, so later calls pass it on again; this relies on refundCredits paying a
  // charge back only once.
  for (const voice of own) {
    if (voice.flaw && voice.charge && !isShaping(local, voice)) {
      refundCredits(voice.charge, local.now())
    }
  }
  return own
}

/** Voices that are ready to sing. */
export const readyVoices = (local: Local, user: User) =>
  voicesOf(local, user)
    .filter((voice) => !voice.flaw && !isShaping(local, voice))
    .map(({ id, name }) => ({ id, name }))

const rules = globalConfig.vip_features.custom_voice

/**
 * Serves the options page and also create, which takes its checks for membership and number of
 * voices from here, so both follow the same rules.
 */
function optionsFor(local: Local, user: User) {
  const level = tierLevelOf(local, user.id)
  // Voices with a flaw take up none of the five places.
  const own = voicesOf(local, user).filter(({ flaw }) => !flaw)
  const hasAccess = level >= rules.min_tier_level
  const canPay = user.credit >= rules.credit_cost
  // can_create is about the number of voices, can_submit about membership and credits. If both of
  // the latter are lacking, the reason given is NEED_VIP.
  return {
    enabled: true,
    can_create: own.length < MOST_VOICES,
    max_voices_per_user: MOST_VOICES,
    voice_count: own.length,
    voices: own.map((voice) => voiceRecord(local, voice)),
    min_duration_ms: SHORTEST_S * 1000,
    max_duration_ms: LONGEST_S * 1000,
    max_file_size_bytes: LARGEST_SAMPLE,
    allowed_formats: ['mp3', 'wav'],
    commerce: {
      requires_membership: true,
      current_tier_level: level,
      required_tier_level: rules.min_tier_level,
      required_tier_name: rules.min_tier_name,
      has_tier_access: hasAccess,
      nominal_credit_cost: rules.credit_cost,
      payable_credit_cost: rules.credit_cost,
      member_free_enabled: rules.member_free,
      available_credit: user.credit,
      can_submit: hasAccess && canPay,
      blocked_reason: !hasAccess ? 'NEED_VIP' : canPay ? '' : 'INSUFFICIENT_CREDIT',
    },
    experience: { visual_enabled: true, hero_image_url: '' },
  }
}

const LOUD = 300

/** Tells whether a recording is silent. Only WAV files are examined. */
function isSilent(bytes: Uint8Array): boolean {
  // The bytes may be a window into a larger buffer, so the view needs their offset and length.
  const sound = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  // Other formats, such as MP3, count as not silent, since their bytes aren't plain samples.
  if (String.fromCharCode(...bytes.subarray(0, 4)) !== 'RIFF') return false
  // A plain WAV header takes 44 bytes, and samples of two bytes follow, lowest byte first. A file
  // with nothing after the header counts as silent.
  for (let at = 44; at + 1 < bytes.length; at += 2) {
    if (Math.abs(sound.getInt16(at, true)) > LOUD) return false
  }
  return true
}

type Sample = Pick<Voice, 'source' | 'audioUrl' | 'clip' | 'flaw'>

/**
 * Checks the sample that a request names and returns the facts about it for the voice. It changes
 * nothing, so create can call it before any credits are spent.
 */
function sampleIn(local: Local, user: User, fields: Fields): Sample {
  // Both limits are allowed: 10 and 180 seconds pass, 9.9 and 180.1 don't.
  const checkLength = (seconds: number) => {
    if (seconds < SHORTEST_S || seconds > LONGEST_S) throw new Refusal(badLength, { http: 400 })
  }
  const source = fields.text('audio_source_from')
  if (source === 'song') {
    const song = local.world.songs.get(fields.number('song_id'))
    // A song that doesn't exist, belongs to somebody else or was deleted gets the same refusal, so
    // the answer doesn't tell which it was.
    if (song?.userId !== user.id || song.deletedAt) throw new Refusal('NOT_FOUND', { http: 404 })
    const clip = {
      song_id: song.id,
      vocal_start_s: fields.number('vocal_start_s', -1),
      vocal_end_s: fields.number('vocal_end_s', -1),
    }
    checkLength(clip.vocal_end_s - clip.vocal_start_s)
    // Allows 0.05 seconds for rounding: in a song of 120 seconds an end of 120.04 passes and 120.1
    // doesn't. A clip from -1 to 30 has a valid length of 31 seconds and is refused only here.
    const isInside = clip.vocal_start_s >= 0 && clip.vocal_end_s <= song.arrangement.duration + 0.05
    if (!isInside) throw new Refusal(badLength, { http: 400 })
    return { source, audioUrl: audioUrl(song), clip }
  }
  if (source !== 'record' && source !== 'upload') throw new Refusal('INVALID_REQUEST')
  checkLength(fields.number('audio_duration_ms') / 1000)
  const address = fields.text('audio_url')
  const bytes = storedBytes(local, address)
  if (!bytes) throw new Refusal(unreadable, { http: 400 })
  // Silence is no reason to refuse the request. It is noted as a flaw, so the voice is paid for,
  // fails after its processing and is then refunded.
  return {
    source,
    audioUrl: address,
    flaw: isSilent(bytes) ? 'VOICE_AUDIO_DURATION_INVALID' : undefined,
  }
}

/** Fields that must match for a request to count as a repeat. */
const CONTENT = [
  'name',
  'audio_source_from',
  'audio_url',
  'song_id',
  'vocal_start_s',
  'vocal_end_s',
]

/**
 * Works without an await from the first check to the stored voice, so two requests can't mix: a
 * repeat finds the voice that the first one made.
 */
function create(local: Local, user: User, fields: Fields): Voice {
  const requestId = fields.text('client_request_id')
  const content = JSON.stringify(CONTENT.map((name) => fields.raw(name)))
  // Requests without an id never count as repeats.
  const known = voicesOf(local, user).find((voice) => requestId && voice.requestId === requestId)
  // A repeat gets the existing voice and pays nothing. This comes before the other checks, since
  // the first request may have used up the credits or the last free place.
  if (known?.content === content) return known
  if (known) throw new Refusal(otherContent, { http: 409 })

  const name = fields.text('name')
  // Spreading the name counts code points, so an emoji that takes two units in a string counts as
  // one character.
  if (!name || [...name].length > LONGEST_NAME) throw new Refusal('INVALID_REQUEST', { http: 400 })
  const { commerce, can_create } = optionsFor(local, user)
  if (!commerce.has_tier_access) throw new Refusal('NEED_VIP', { http: 403, data: commerce })
  if (!can_create) throw new Refusal(full, { http: 409 })
  // Has to come before the payment: it throws if the sample is unfit, and the user would have paid
  // for nothing.
  const sample = sampleIn(local, user, fields)
  const at = local.now()
  const charge = spendCredits(user, {
    amount: rules.credit_cost,
    action: 'voice_clone',
    text: texts('Voice cloning', '声音克隆', 'Stimme nachgebildet', 'استنساخ صوت'),
    at,
  })
  const id = newId(local.world)
  const facts = { name, startedAt: at, charge, requestId, content }
  const voice = { id, userId: user.id, ...facts, ...sample }
  // In front, to keep the newest first.
  voices(local).unshift(voice)
  return voice
}

export default area(API, (local) => {
  const routes = new Hono()
  // Looks only among the user's own voices, so somebody else's id is refused like an unknown one.
  // Going through voicesOf also refunds failed voices, which is how polling brings the credits
  // back.
  const ownVoice = (context: Context): Voice => {
    const id = Number(context.req.param('id'))
    const voice = voicesOf(local, requireUser(local, context)).find((own) => own.id === id)
    if (!voice) throw new Refusal('NOT_FOUND', { http: 404 })
    return voice
  }

  routes.get('/user-voices', (context) => {
    const page = pageOf(voicesOf(local, requireUser(local, context)), queryOf(context), 50)
    return answer(
      context,
      page.list.map((voice) => voiceRecord(local, voice)),
    )
  })
  routes.get('/user-voices/options', (context) =>
    answer(context, optionsFor(local, requireUser(local, context))),
  )
  routes.get('/user-voices/source-songs', (context) => {
    const user = requireUser(local, context)
    // toSorted makes a new list, so the one from songsOf keeps its order.
    const own = songsOf(local.world, user).toSorted((a, b) => b.createdAt - a.createdAt)
    const page = pageOf(own, queryOf(context), 30)
    return answer(
      context,
      mapPage(page, (song) => songRecord(local.world, song, user)),
    )
  })
  routes.post('/user-voices', async (context) => {
    const user = requireUser(local, context)
    return answer(context, voiceRecord(local, create(local, user, await bodyOf(context))))
  })
  routes.post('/user-voices/:id/poll', (context) =>
    answer(context, voiceRecord(local, ownVoice(context))),
  )
  routes.put('/user-voices/:id', async (context) => {
    const voice = ownVoice(context)
    const name = (await bodyOf(context)).text('name')
    if (!name || [...name].length > LONGEST_NAME)
      throw new Refusal('INVALID_REQUEST', { http: 400 })
    voice.name = name
    return answer(context, voiceRecord(local, voice))
  })
  routes.delete('/user-voices/:id', (context) => {
    const voice = ownVoice(context)
    // Deleting pays back only what is still being processed. A failed voice was refunded by
    // ownVoice a moment ago, and a finished one has been delivered.
    if (voice.charge && isShaping(local, voice)) refundCredits(voice.charge, local.now())
    // Removes it from the full list, since voicesOf returns a filtered copy. ownVoice has just
    // found the voice there, so indexOf can't give -1, which would remove the last voice instead.
    voices(local).splice(voices(local).indexOf(voice), 1)
    return answer(context)
  })
  return routes
})
