/*
 * Supplies fourteen songs in seven languages as plain data, grouped by language, with the lyrics
 * of each held in one multi-line string. The only import is a type, so nothing is loaded for it at
 * run time; it lets the compiler check authors, styles, scenes and field names. The lyrics are
 * written for `stanzasOf`, which splits them at the header lines, and its result fits
 * `inSingingOrder`, which repeats the chorus. The words may be in any script, but the headers must
 * stay in the exact form the parser compares with.
 */
import type { SongText } from './songText'

/**
 * Keep 'verse', 'chorus' and 'bridge' in English and lower case: `stanzasOf` would take a
 * translated header for a sung line of the stanza before it, and as the first line it would throw,
 * because no stanza exists yet. The indentation is harmless, since each line is trimmed. Every
 * song here is verse, chorus, verse with four lines each, so `inSingingOrder` turns 3 stanzas into
 * 5 (verse, chorus, verse, chorus, chorus) and 12 lines into 20. Commas inside `sound`, such as
 * '，', '、' and '،', are part of one string; only `tags` is a list.
 */
export const songsAsia: SongText[] = [
  {
    by: 'xiaoman',
    title: '晚风借过',
    language: 'zh-Hans',
    style: 'folk',
    sound: '民谣，木吉他，轻声',
    tags: ['民谣', '治愈'],
    mood: '把一天轻轻放下',
    scene: 'hills',
    lyrics: `verse
      巷口的灯又亮了一盏
      卖花的人收起了伞
      我把今天叠成小船
      放进你窗前的晚
      chorus
      晚风啊，借过借过
      别吹灭我手里的火
      它不大，刚好够我
      照见你回头的轮廓
      verse
      旧单车靠着旧的墙
      铃声里还有那年夏天的糖
      你说走慢一点也无妨
      月亮又不会打烊`,
  },
  {
    by: 'xiaoman',
    title: '外婆的收音机',
    language: 'zh-Hans',
    style: 'waltz',
    sound: '慢三拍，钢琴，弦乐',
    tags: ['亲情', '怀旧'],
    mood: '杂音里也有家',
    scene: 'radio',
    lyrics: `verse
      外婆的收音机
      总是差一点没对齐
      她说杂音是天在下雨
      听一听就过去
      chorus
      沙沙沙，沙沙沙
      锅里煮着一朵桂花
      你走多远都算是出门
      不算离开家
      verse
      她把我的名字
      唱成一句没有词的曲
      后来我在很大的城里
      只听得懂这一句`,
  },
  {
    by: 'xiaoman',
    title: '末班地铁',
    language: 'zh-Hans',
    style: 'lofi',
    sound: '低保真，电钢琴，雨声',
    tags: ['城市', '夜晚'],
    mood: '一整节车厢的安静',
    scene: 'train',
    lyrics: `verse
      玻璃上有两个我
      一个很累，一个在唱歌
      对面的人抱着吉他盒
      睡成一个休止符的颜色
      chorus
      末班地铁，请慢一些
      让我把这首写完这一页
      终点站没有人在等谁
      可是灯还没有灭
      verse
      手机剩下百分之一
      刚好够说一句我想你
      信号在隧道里躲雨
      出来时变成了晚安的语气`,
  },
  {
    by: 'studio',
    title: '給明天的信',
    language: 'zh-Hant',
    style: 'ballad',
    sound: '鋼琴抒情，溫柔女聲',
    tags: ['抒情', '勵志'],
    mood: '寫給還沒醒來的自己',
    scene: 'plane',
    lyrics: `verse
      親愛的明天你好嗎
      今天我把傘弄丟了
      可是遇見一場很好的雨
      算是扯平了
      chorus
      請你替我早一點起床
      替我推開那扇窗
      如果還是有一點害怕
      就先唱，唱完再想
      verse
      信紙很短，夜很長
      郵票是一小塊月亮
      寄給你，也寄給我
      在同一個地方`,
  },
  {
    by: 'haruka',
    title: '夏の切符',
    language: 'ja',
    style: 'city',
    sound: 'シティポップ、エレピ、軽やかなベース',
    tags: ['シティポップ', '夏'],
    mood: '各駅停車で海まで',
    scene: 'wave',
    lyrics: `verse
      改札に残った砂が
      まだ夏をこぼしてる
      きみの帽子を追いかけて
      ひと駅よけいに乗った
      chorus
      夏の切符は片道だけ
      帰り道は歩こう
      溶けかけのアイスみたいに
      急がないで、急がないで
      verse
      窓の外の青い屋根
      名前のない町の昼
      降りてみたいと言えなくて
      風だけが手を振った`,
  },
  {
    by: 'haruka',
    title: '雨宿りの猫',
    language: 'ja',
    style: 'lofi',
    sound: 'ローファイ、雨音、やわらかい声',
    tags: ['ローファイ', '雨'],
    mood: '止まなくてもいい',
    scene: 'cat',
    lyrics: `verse
      軒先のせまい場所を
      猫と半分こした
      どちらも傘を持たずに
      空のせいにしていた
      chorus
      もう少し、もう少し
      止まないでいてほしい
      しっぽがちょっと触れるたび
      世界が丸くなる
      verse
      バスが二台通り過ぎて
      だれも降りてこない
      きみは小さくあくびして
      雨を飲みこんだ`,
  },
  {
    by: 'haruka',
    title: '星のない夜のために',
    language: 'ja',
    style: 'ballad',
    sound: 'ピアノバラード、静かなストリングス',
    tags: ['バラード', '夜'],
    mood: '灯りをひとつ、手のひらに',
    scene: 'candle',
    lyrics: `verse
      星のない夜のために
      小さなうたを残しておく
      ポケットの底の飴のように
      忘れたころに見つかるように
      chorus
      暗いね、と笑えたら
      それはもう灯りだよ
      手をのばせば届くところに
      わたしは座っている
      verse
      朝が来ると信じるのは
      むずかしい日もあるから
      朝のほうがきみを信じて
      歩いてくるのを待とう`,
  },
  {
    by: 'seoyun',
    title: '옥상의 여름',
    language: 'ko',
    style: 'indie',
    sound: '인디 팝, 맑은 기타, 시원한 드럼',
    tags: ['인디', '여름'],
    mood: '빨래 사이로 부는 바람',
    scene: 'roof',
    lyrics: `verse
      옥상에 널어 둔 하얀 셔츠가
      바람을 입고 춤을 춘다
      너는 수박을 반으로 나누고
      나는 노을을 반으로 접었다
      chorus
      내려가지 말자, 조금만 더
      도시가 별을 켤 때까지
      우리가 가진 건 평상 하나
      그래도 세상에서 제일 높은 자리
      verse
      아래층 라디오가 흥얼거리면
      모르는 노래도 우리 노래
      모기향 연기가 쓰는 글씨는
      읽을 수 없어서 더 좋았다`,
  },
  {
    by: 'seoyun',
    title: '첫차',
    language: 'ko',
    style: 'synthwave',
    sound: '신스웨이브, 새벽 패드, 느린 비트',
    tags: ['신스', '새벽'],
    mood: '밤과 아침 사이의 좌석',
    scene: 'city',
    lyrics: `verse
      가로등이 하나씩 눈을 감고
      버스는 하품하며 문을 연다
      아무도 묻지 않는 새벽에
      나는 창가를 골라 앉았다
      chorus
      첫차를 타고 너에게 간다
      어젯밤은 두고 내릴게
      해가 뜨면 다 말할 수 있어
      지금은 노을을 거꾸로 볼게
      verse
      기사님의 낡은 테이프에서
      오래된 겨울이 흘러나와
      다음 정류장은 너의 동네
      심장이 먼저 벨을 눌렀다`,
  },
  {
    by: 'noor',
    title: 'ليل المدينة',
    language: 'ar',
    style: 'oud',
    sound: 'عود هادئ وإيقاع خفيف',
    tags: ['عود', 'نور'],
    mood: 'سطح البيت وصوت بعيد',
    scene: 'arches',
    lyrics: `verse
      ليل المدينة يمشي على مهل
      يحمل في كفّيه ياسمين
      والشبابيك تحكي لبعضها
      حكايات العابرين
      chorus
      يا ليل، خفّف خطاك قليلا
      لي على السطح كرسيّ ونجمة
      كلّما أطفأوا ضوء بيت
      أشعلت في القلب كلمة
      verse
      بائع الكعك نام على بابه
      والقطّ يحرس الميزان
      وأنا أعدّ لك الأغاني
      على أصابع الزمان`,
  },
  {
    by: 'noor',
    title: 'قهوة أمي',
    language: 'ar',
    style: 'folk',
    sound: 'غيتار دافئ، صوت قريب',
    tags: ['صباح', 'عائلة'],
    mood: 'رائحة تسبق الشمس',
    scene: 'cup',
    lyrics: `verse
      قبل أن تصحو الشوارع
      تصحو ركوة على النار
      وأمي تغنّي للهيل
      أغنية من غير أوتار
      chorus
      صبّي لي الصباح قليلا
      واتركي الشبّاك مفتوح
      كلّ البلاد التي زرتها
      لم تعرف كيف تفوح
      verse
      فنجانها فيه طريق
      تقرؤه وتضحك لي
      تقول: سفر قريب
      وأقول: إليك يا أمي`,
  },
  {
    by: 'ravi',
    title: 'छत पर चाँद',
    language: 'hi',
    style: 'lofi',
    sound: 'लो-फ़ाई, मुलायम कीज़, धीमी ताल',
    tags: ['लोफ़ाई', 'रात'],
    mood: 'पतंगें सो चुकी हैं',
    scene: 'kite',
    lyrics: `verse
      छत पर चाँद उतर आया है
      चप्पल बाहर छोड़कर
      दादी ने उसको चाय दी है
      थोड़ी चीनी जोड़कर
      chorus
      धीरे बोलो, धीरे बोलो
      सारा मोहल्ला सोता है
      एक पतंग अटकी तारों में
      उसका सपना होता है
      verse
      बिजली का खंभा गिनता है
      जुगनू एक से सौ तक
      हम भी गिनते रहते हैं
      तेरे घर की रौशनी तक`,
  },
  {
    by: 'ravi',
    title: 'रेल की खिड़की',
    language: 'hi',
    style: 'folk',
    sound: 'लोक धुन, गिटार और ढोलक',
    tags: ['लोक', 'सफ़र'],
    mood: 'अगला स्टेशन, पुरानी याद',
    scene: 'train',
    lyrics: `verse
      रेल की खिड़की से देखा
      खेत भी दौड़े साथ में
      एक बच्चा हाथ हिलाता
      गन्ना लेकर हाथ में
      chorus
      चल रे गाड़ी, चल रे गाड़ी
      मुझको घर की जल्दी है
      माँ ने लिखा है चिट्ठी में
      आँगन में फिर हल्दी है
      verse
      चायवाले की आवाज़ में
      हर स्टेशन का नाम है
      जो छूटा वो भी अपना है
      जो आए उसको सलाम है`,
  },
  {
    by: 'luz',
    title: 'Tulog Na, Bunso',
    language: 'fil',
    style: 'waltz',
    sound: 'Oyayi, marahang piano at tinig',
    tags: ['oyayi', 'pamilya'],
    mood: 'Hanggang pumikit ang buwan',
    scene: 'eclipse',
    lyrics: `verse
      Tulog na, bunso, gabi na,
      ang ilaw ay pagod na rin,
      ang bangka ni Tatay ay uuwi
      pag natapos ang hangin.
      chorus
      Duyan, duyan, dahan-dahan,
      may bituin sa kisame,
      kung may takot sa dilim mo,
      ibigay mo sa akin.
      verse
      Bukas may araw sa bintana,
      may kanin at may tawa,
      ngayong gabi ang trabaho mo
      ay managinip lang muna.`,
  },
]
