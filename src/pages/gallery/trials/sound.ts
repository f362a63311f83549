/*
 * Tries out three ways of handling sound: the background player, the native queue and the
 * recorder. The players take their songs from the same short recommended list. State kept between
 * runs lets separate buttons work together: seeking and pausing act on the player that an earlier
 * trial started, and the last recording can be heard afterwards.
 */
import { getPlugin } from '@/native'
import { createClipPlayer, getBackgroundPlayer } from '@/runtime/audio'
import { getRecorder, type Recording } from '@/runtime/recorder'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import type { Ability } from './trial'

const fetchSongs = async (): Promise<ClientSong[]> =>
  mapSongs(unwrap(await songService.getList({ source: 'recommend', page: 1, page_size: 3 })).list)

/**
 * Takes seconds: 12.34 and 180 give "12.3 of 180.0 s".
 */
const place = (title: string, position: number, duration: number) =>
  `${title}: ${position.toFixed(1)} of ${duration.toFixed(1)} s`

const background = getBackgroundPlayer()
/**
 * Does nothing until a song has played, so the first run can call it without a check.
 */
let stopTelling = () => {}

const sound: Ability = {
  name: 'Background sound',
  trials: [
    {
      title: 'Play a song',
      async run(tell) {
        const [song] = await fetchSongs()
        stopTelling()
        background.title = song!.title
        background.coverUrl = song!.coverUrl
        background.src = song!.audioUrl
        // The former listener was removed above; otherwise each run would add another one, and
        // they would all report.
        stopTelling = background.on('timeupdate', ({ position, duration }) =>
          tell(place(song!.title, position, duration)),
        )
        await background.play()
        return `${song!.title}: plays`
      },
    },
    { title: 'Seek to 60 s', run: () => background.seek(60) },
    { title: 'Pause', run: () => background.pause() },
  ],
}

/**
 * Throws instead of returning undefined, so the queue trials can use the result directly.
 */
const plugin = () => {
  const found = getPlugin('qovaMediaNotification')
  if (!found) throw new Error('The plugin is absent')
  return found
}

/**
 * Replaced on each run, so the listener reports to the trial that was started last.
 */
let tellOfQueue = (_text: string) => {}
function hearQueue(json: string) {
  // Progress events take title and index from the player's current state, events without a type
  // carry their own, and other types are ignored. Indexes count from 0 and times are in
  // milliseconds: index 0 at 12500 shows as "1." and 12.5 s.
  const { eventType, title, positionMs, durationMs, state, index } = JSON.parse(json)
  if (eventType === 'progress') {
    const now = plugin().getQovaStateByJs()
    tellOfQueue(place(`${now.index + 1}. ${now.title}`, positionMs / 1000, durationMs / 1000))
  } else if (!eventType) {
    tellOfQueue(`${index + 1}. ${title}: ${state}`)
  }
}

const nativeQueue: Ability = {
  name: 'Native queue',
  trials: [
    {
      title: 'Play three songs',
      async run(tell) {
        const songs = await fetchSongs()
        const player = plugin()
        tellOfQueue = tell
        player.initQovaPlayerByJs()
        // Registered before the queue is set, so that the first changes are heard too.
        player.onQovaPlayerStateChangeByJs(hearQueue)
        player.setQovaQueueByJs({
          queueVersion: 'workbench',
          source: 'workbench',
          currentIndex: 0,
          startPositionMs: 0,
          playWhenReady: true,
          preservePosition: false,
          playbackAttemptId: 'workbench-1',
          items: songs.map(({ id, audioUrl, title, coverUrl }) => ({
            id: String(id),
            url: audioUrl,
            title,
            artist: '',
            album: '',
            coverUrl,
            durationMs: 0,
          })),
        })
        return 'Queue set'
      },
    },
    { title: 'Next', run: () => plugin().nextQovaPlayerByJs() },
    { title: 'Pause', run: () => plugin().pauseQovaPlayerByJs() },
  ],
}

const recorder = getRecorder()
let recording: Recording | undefined

const microphone: Ability = {
  name: 'Recorder',
  trials: [
    {
      title: 'Record, at most 10 s',
      run: (tell) =>
        new Promise((resolve, reject) => {
          // The callbacks use `settle`, which is declared below. That works because they run only
          // after recording has started.
          const offs = [
            recorder.onStart(() => tell('Recording')),
            recorder.onStop((result) => settle(() => resolve((recording = result)))),
            recorder.onError((error) => settle(() => reject(error))),
          ]
          // Removes all three listeners before ending, so a later recording isn't reported to this
          // finished trial.
          const settle = (end: () => void) => {
            for (const off of offs) off()
            end()
          }
          recorder.start({ duration: 10_000 })
        }),
    },
    { title: 'Stop', run: () => recorder.stop() },
    {
      title: 'Hear it',
      async run() {
        if (!recording?.tempFilePath) return 'Nothing recorded yet'
        const clip = createClipPlayer()
        // The clip is made anew for each hearing and released once it has played to its end.
        clip.on('ended', () => clip.destroy())
        clip.src = recording.tempFilePath
        await clip.play()
        return 'Plays'
      },
    },
  ],
}

export const soundAbilities = [sound, nativeQueue, microphone]
