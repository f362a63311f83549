/*
 * Gives the director its Chinese voice as a single object of type DirectorTalk, with fixed strings
 * for settled lines and functions for lines that take names, counts or titles. Names reach the
 * templates without articles or plural forms, so most grammar lies in word order and in the choice
 * of separator. The hour words feed the title, the shot descriptions and the reported changes.
 * Nothing is stored between calls, but change looks up yours and scenes through this and therefore
 * must be called on the object.
 */
import type { DirectorTalk } from './talk'

/**
 * The enumeration comma separates single words. Whole clauses, as in noted and changed, are joined
 * with the ordinary comma instead.
 */
const listed = (words: readonly string[]) => words.join('、')
const hours = { dawn: '清晨', day: '白天', dusk: '黄昏', night: '夜里' } as const

export const chinese: DirectorTalk = {
  scenes: {
    hills: '山丘',
    dune: '沙漠',
    peaks: '雪山',
    tide: '海岸',
    wave: '大海',
    lighthouse: '灯塔',
    boat: '小船',
    road: '公路',
    sunrays: '太阳',
    planet: '星空',
    eclipse: '月亮',
    house: '小屋',
    roof: '屋顶',
    window: '窗边',
    lanterns: '灯笼',
    umbrella: '雨里',
    city: '城市',
    train: '火车',
    candle: '烛光',
    cup: '厨房的桌子',
    tent: '森林',
    snow: '雪地',
    stairs: '楼梯',
    arches: '拱门',
    leaves: '花园',
    leaf: '秋叶',
    fruit: '果园',
    thread: '线头',
    balloon: '气球',
    kite: '风筝',
    plane: '飞机',
    cat: '猫',
    fish: '鱼',
    radio: '收音机',
    record: '唱片机',
    keys: '钢琴',
    cactus: '仙人掌',
  },
  hours,
  // Replaces each "I" in the name, wherever it stands: 我妈妈 becomes 你妈妈, and 我们的狗 becomes 你们的狗.
  yours: (name) => name.replaceAll('我', '你'),
  sung: (name) => name,
  // Cuts the owner off the front, with or without the plural and possessive signs. Both 我的猫 and
  // 我们的猫 become 猫, while the same sign later in the name stays.
  plain: (name) => name.replace(/^我们?的?/, ''),
  lead: '主角',
  asGiven: '和你给的图一样',
  somebody: '一个人',
  nobody: '光',
  loudest: '最响的那一拍',
  quote: (line) => `“${line}”`,

  thinking: {
    idea: '正在听你选的这一段…',
    reference: '正在一个镜头一个镜头地看…',
    picture: '正在看你给我的素材…',
    plan: '正在梳理方案…',
  },
  title: (place, hour) => `${place}，${hours[hour]}`,
  promises: {
    calm: [
      ({ who, line }) => `什么都不动，只有${who}，直到${line}。`,
      ({ who, line }) => `长久地看着${who}，最长的一眼留给${line}。`,
    ],
    steady: [
      ({ who, line }) => `一句一句地靠近${who}，到${line}为止。`,
      ({ who, line }) => `绕着${who}走一圈，在${line}停下。`,
    ],
    quick: [
      ({ who, line }) => `踩着节拍，一眼一眼地看${who}，直到${line}。`,
      ({ who, line }) => `总是慢${who}一步，到${line}才喘口气。`,
    ],
  },
  // The first pair is the one that remake recommends, so it has to stay in front.
  remakes: (who) => [
    [`${who}来演`, `每个镜头、每个动作都保留，主角换成${who}。`],
    ['换一张新面孔', '同样的动作，换成一个谁都没见过的人。'],
    ['没有人的版本', '只留下形状和颜色，节奏和原片一样。'],
  ],
  shot({ place, hour, move, who, hasPrint }) {
    // The verb comes before the place in Chinese, and left and right both read as passing it.
    const way = { closer: '慢慢靠近', away: '慢慢离开', left: '经过', right: '经过' }[move]
    const front = who ? `，${who}在前面` : ''
    // Time comes first. For the sea at night, moving closer, with the cat in front, the result is
    // "夜里，慢慢靠近大海，猫在前面".
    return `${hours[hour]}，${way}${place}${front}${hasPrint ? '，画面里有你给的照片' : ''}`
  },
  shotTitle: (number) => `第${number}个镜头`,
  // The phrase about the person in front appears only if there is a name.
  sameShot: (number, who) => `原片的第${number}个镜头，画成色块${who ? `，${who}在前面` : ''}`,

  told: (place, song) => `${place}配上《${song}》，我看见了。这里有三种拍法，我会选第一个。`,
  asked: (line) => `${line}一直在我脑子里转。这里有三个方向，我会选第一个。`,
  others: '没问题。我又绕着这首歌走了一圈，再看看这三个。',
  remake: (video) =>
    `《${video}》我一个镜头一个镜头地看过了，剪辑都可以留下。要换的是里面的人，我会选第一个。`,
  askWho: (title, who) => `就拍“${title}”。接下来是${who}：给我一张照片，或者让我来设计。`,
  askFor: (name, canDraw) => `好主意。把${name}给我看看${canDraw ? '，或者让我来画' : ''}。`,
  askAgain: '你有照片吗，还是让我来设计？',
  askSong: '这个我很想拍。是为哪首歌拍的？',
  song: '歌曲',
  seen: {
    face: '这张脸让人记得住。我只看到正面，所以片子里也只用正面。',
    figure: '太有用了。全身都看得见，每个镜头里都会是同一个人。',
    thing: '它会原样出现在片子里。',
  },
  soundKept: '这段声音我和片子存在一起了。目前片子里只放这首歌。',
  designs: (names) => `${listed(names)}我打算这样画。哪个词不对，现在就改，画面会跟着变。`,
  drawing: '我正在画，给我几秒钟。',
  drawingFailed: '有一张没画成。要我再画一次吗？',
  review: '画好了。你看对不对？',
  restored: (name) => `${name}换回了之前的样子。就用这个吗？`,
  // The measure word stays the same for each count, so one shot needs no case of its own.
  shots: (count, place, line) =>
    `一共${count}个镜头，都剪在歌换气的地方。从${place}开始，唱到${line}时离得最近。`,
  sameShots: (count) => `一共${count}个镜头，每一刀都剪在原片的位置。`,
  confirm: (seconds, music) => `全长${seconds}秒，配《${music}》。都准备好了，开拍吗？`,
  filming: '开拍！你可以关掉应用，回来时片子就在这里。',
  stillFilming: '还在拍。拍好了就放在这里。',
  filmed: (music) => `拍好了，跟着《${music}》剪的。播放之前先把声音调大一点。`,
  // Uses the list twice, for the numbers and for how many there are: shots 2 and 5 give "第2、5个镜头"
  // and then "重拍这2个". Numbers become strings first because listed takes words.
  shotFailed: (numbers) =>
    `第${listed(numbers.map(String))}个镜头没拍成。其他的都好好的，只需要重拍这${numbers.length}个。`,
  assemblyFailed: '镜头都在，只是没能接起来。再试一次就好，不用重拍。',
  unclear: '地点、光线、节奏和人物，我都可以改。',
  kinds: {
    character: '你认识的人',
    wardrobe: '要穿的衣服',
    object: '重要的东西',
    scene: '你熟悉的地方',
    style: '感觉对的图片',
  },
  edited: (name) => `我改了“${name}”。`,
  taken: '收到，就照这样拍。',
  noted: (changes) => `下一版会改：${changes.join('，')}。`,
  moreOrFilm: '还有别的要改吗，还是现在就拍？',
  beyondMe: (order) => `${order}我做不到。`,
  givenStays: '你给的图会保持原样。说一声“去掉照片”，我就来画。',
  outdated: '那是之前方案里的选项。现在进行到这里了。',
  // Clauses carry no closing mark, because changed and noted supply it after the last one.
  change(wish) {
    switch (wish.kind) {
      case 'hour':
        return `时间改到${hours[wish.hour]}`
      case 'slower':
        return '每个画面停得更久'
      case 'faster':
        return '剪得更快'
      case 'people':
        // The name was given from the user's side, so yours turns it round before the director
        // says it.
        if (wish.who) return `${this.yours(wish.who)}在画面里了`
        return wish.isWanted ? '画面里又有人了' : '画面里没有人了'
      case 'place':
        // A place without a name is called by its scene word. The cases without and with have no
        // such fallback and use the name as it is.
        return `地点换成${wish.place.name || this.scenes[wish.place.scene]}`
      case 'without':
        return `不再有${wish.place.name}`
      case 'with':
        return `加上了${wish.place.name}`
      case 'elsewhere':
        return ''
      case 'look':
        return `${wish.who}换成你说的样子`
      case 'photo':
        return '你给的图不再出现'
      case 'drop':
        return '那个镜头去掉了'
    }
  },
  changed: (changes) => `改好了：${changes.join('，')}。其他都没动。`,
  sameAgain: '已经是这样了，我就没有动它。',
  cutsStay: '地点、光线和剪辑都跟原片一样。我可以换前面的人，或者一个人都不要。',
  pleased: '听你这么说真开心。',
  offSubject: '我只懂拍片，这个得问别人。',
  question: {
    sources: '听到这首歌，你第一眼看见的是什么？',
    directions: '这三个里，哪个最接近你想的？',
    designs: '就照这样画吗？',
    review: '这些画面对吗？',
    shots: '就按这个顺序拍吗？',
    confirm: '现在开拍吗？',
    done: '这部片子里，你最想改什么？',
  },

  buttons: {
    take: (title) => [`选“${title}”`, `就选“${title}”。`],
    others: ['换几个想法', '再给我看看别的想法。'],
    // Only the sentence carries the name; the label stays short and fixed.
    design: (name) => ['帮我设计', `帮我设计${name}，先给我看看样子。`],
    upload: ['上传照片', '我给你一张照片。'],
    choose: ['从素材库选择', '我从已有的素材里选。'],
    skip: ['先跳过', '跳过这个，继续。'],
    goOn: ['继续创作', '就用它，继续。'],
    draw: ['画出来', '好，画出来吧。'],
    approveDesigns: ['就是这样', '就是这样，给我看镜头。'],
    redraw: ['重新画', '换个样子重新画。'],
    approveShots: ['就这样拍', '好，就这样拍。'],
    slower: ['画面慢一点', '慢一点。'],
    atNight: ['改到夜里', '改到夜里。'],
    film: ['开拍', '开拍吧。'],
    nextVersion: ['拍下一版', '按我的修改拍下一版。'],
  },
  fields: { name: '名称', title: '标题', idea: '想法', look: '样子', picture: '画面' },
}
