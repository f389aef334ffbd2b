// Where a thing goes when more than one place would have it, and when its place goes away.

#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/resources.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>
#include <set>
#include <sstream>

using namespace RoomTest;

// ---- The rules of landing, a row each. Whoever finds that something lands where it surprises adds the next one.

struct Row {
	const char* rule;
	const char* there; // what stands in the room, and where its middle is
	const char* letGo; // what is let go, one after the other, and where the finger is then; or "Lid tapped"
	const char* then;  // "Ball in PegPlace", or in what has that; "Comb before Sheep" (is drawn in front); "Doll below
					   // Car" (stands nearer); "Jug beside Cup"; "Ball at 0,-1.9" (its middle)
};

static const Row rows[] = {
	// Who takes it
	{"nobody means the bin behind somebody", "Bin 0,-3", "Adult 0,-2.5, Ball 0.4,-3.6", "Ball in HandRightCollider"},
	{"nor the one behind what the finger points at", "Bin 0,-3, Machine 0,-4.6", "Ball 0,-3.8", "Ball in FloorSurface"},
	{"what stands before somebody is meant", "", "Adult 0,-2, Pail 0,-3.4, Ball 0,-4", "Ball in TrashedPool"},
	{"a bin takes what is large and brought there", "Bin 0,-2", "Crate 0,-2", "Crate in TrashedPool"},
	{"it doesn't take what only brushes it", "Bin 0,-2", "Crate 2,-2", "Crate in FloorSurface"},
	{"nor what only reaches down to it", "Bin 0,-2", "Crate 0,-0.8", "Crate in FloorSurface"},
	{"nor what is let go above it", "Bin 0,0", "Ball 0,0.4", "Ball in FloorSurface"},
	{"what is held over a bin's rim goes in", "Dustbin 0,-3", "Ball 0,-2.5", "Ball in TrashedPool"},
	{"though a bottle stands before it", "Dustbin 0,-3", "Pole 0,-4.4, Ball 0,-3.5", "Ball in TrashedPool"},
	{"what is put down before it doesn't", "Dustbin 0,-3", "Ball 0,-4.8", "Ball in FloorSurface"},
	{"nor does a baby", "Bin 0,-2", "Baby 0,-2.4", "Baby in FloorSurface"},
	{"nor a cat that only brushes it", "Dustbin 0,-3", "Cat 0,-4.8", "Cat in FloorSurface"},
	{"nor what a hand beside it gets", "", "Adult 0,-2, Pail 1.9,-3.4, Ball 1.1,-3.6", "Ball in Adult"},
	{"nor does a chest take what is for who stands before it", "Chest 0,-3",
		"Lid tapped, Mould 0,-3, Child 0,-3.4, Heap Child", "Heap in Child"},
	{"a pile takes its own things back", "Pile 0,-2", "Ball 0.2,-2.2", "Ball in TrashedPool"},
	{"also those in other colours", "Pile 0,-2", "BallBlue 0.2,-2.2", "BallBlue in TrashedPool"},
	{"but not what is put down beside it", "Pile 0,-3.6", "Ball 1,-3.6", "Ball in FloorSurface"},
	{"and no others", "Pile 0,-2", "Crate 0,-2", "Crate in FloorSurface"},
	{"a peg catches what is let go above it", "Peg 0,0", "Ball 0,0.6", "Ball in PegPlace"},
	{"but not from far above", "Peg 0,0", "Ball 0,1.6", "Ball in FloorSurface"},
	{"nothing jumps up into what it isn't aimed at", "Mast 0,0", "Ball 0,-3.2", "Ball in FloorSurface"},
	{"what is aimed at takes it, though it lies low", "Mast 0,0", "Ball 0,-2.4", "Ball in PegPlace"},
	{"nothing flies up far, though it is aimed there", "Mast 0,0", "Ball 0,-2.8", "Ball in FloorSurface"},
	{"unless it's held right to the middle", "Crane 0,0", "Ball 0,-1", "Ball in PegPlace"},
	{"a head catches its hat from high above", "", "Adult 0,-2, Hat1 0,1.6", "Hat1 in HatPlace"},
	{"which no toy knocks off that is held to the face", "",
		"Adult 0,-2, Hat1 0,1.6, Ball 0.8,-3, ToyA -0.8,-3, Marble Adult/Parts/Head/MouthEat",
		"Hat1 in HatPlace, Marble in FloorSurface"},
	{"but one does that is seen before it", "", "Adult 0,-2, Hat1 0,1.6, Ball Adult/Parts/Head/EyeGlassPlace",
		"Ball in HatPlace"},
	{"a mouth eats what is held to it", "", "Adult 0,-2, Bun 0,-0.4", "Bun in TrashedPool"},
	{"but not what is let go above it", "", "Adult 0,-2, Bun 0,0.4", "Bun in FloorSurface"},
	{"nor what the finger holds to a hand", "", "Child 0,-3, Bun 0.6,-3.6", "Bun in Child"},
	{"or a little beside it", "", "Adult 0,-2, Bun 0.9,-3.5", "Bun in Adult"},
	{"a cup that was held to a mouth stays in the hand", "", "Adult 0,-2, Mug 0,-0.5", "Mug in HandRightCollider"},
	{"nobody wears what was drunk there", "", "Adult 0,-2, Potion 0.3,-0.8", "Potion in HandRightCollider"},
	{"a hand takes what is put into it", "", "Doll 0,-3, Ball 0.8,-4", "Ball in HandRightCollider"},
	{"nothing flies up into it", "", "Doll 0,-3, Ball 0.8,-5", "Ball in FloorSurface"},
	{"nor what is put down before the feet, high as it is", "", "Doll 0,-3, Crate 0.6,-4.6", "Crate in FloorSurface"},
	{"nor from above, past the hand", "", "Adult 0,-2, Ball 0.8,0", "Ball in FloorSurface"},
	{"a hand takes nothing that would be hidden there", "", "Doll 0,-3, Crate 0.8,-4.5, Ball 0.8,-4",
		"Ball in FloorSurface"},
	{"who sits takes it into the hand, too", "ParkBench 0,-4", "Adult 0.9,-3, Ball 1.8,-4.2", "Ball in Adult"},
	{"but not what is let go on the lap", "ParkBench 0,-4", "Adult 0.9,-3, Ball 0.9,-4", "Ball in Seat"},
	{"what is wide reaches out of it, over a board, too", "Board 1.2,-2.6", "Adult 0,-2, Lath 0.8,-3", "Lath in Adult"},
	{"what the finger holds to a hand isn't kept by the board behind", "Board 1.2,-2.4", "Adult 0,-2, Ball 0.65,-2.9",
		"Ball in Adult"},
	{"nor what is put before somebody by the table behind", "Counter 0,-3", "Adult 0,-2, Ball 0,-3", "Ball in Adult"},
	{"nor is what is held to a face", "Board 0,-0.8", "Adult 0,-2, Mask Adult/Parts/Head/MouthEat",
		"Mask in FaceMaskPlace"},
	{"of two people the one right before it gets it", "", "Adult 0,-2, Child 1.8,-3, Ball 0.2,-3.6", "Ball in Adult"},
	{"in the hand that is not before the other one", "", "Adult 0,-2, Child 1.8,-3, Ball 0.6,-2.8",
		"Ball in Adult, Ball in HandLeftCollider"},
	{"or the other one gets it, if that is full", "", "Adult 0,-2, Child 1.8,-3, Vase -1,-3, Ball 0.6,-2.8",
		"Ball in Child"},
	{"a small head takes what is held to it, too, whoever stands beside", "",
		"Teddy 1.55,-4, Adult 0,-3.5, Hat1 1.55,-3.1", "Hat1 in Teddy"},
	{"no toy on a head hides a face behind it", "", "Adult 0,-2, Child 0,-3.3, Case 0,-2.1",
		"Case in HandRightCollider"},
	{"nor does one on a seat", "", "Child -0.8,-3.6, PushCar 0,-5.9, Bucket 0.3,-3", "Bucket in FloorSurface"},
	{"nobody wears what would vanish above their cabin", "Helicopter 0,-2.5", "Adult 1,-2.5, Case 1.1,-1",
		"Case in FloorSurface"},
	{"what was made for it comes before a hand", "Peg 0.8,-4.3", "Doll 0,-3, Ball 0.8,-4.2", "Ball in PegPlace"},
	{"and before a table", "Peg 0,0, Counter 0,-0.6", "Ball 0,-1.2", "Ball in PegPlace"},
	{"but not if that is only touched", "Peg 0.8,-4.3", "Doll 0,-3, Ball 0.8,-3.8", "Ball in Doll"},
	{"of two places the nearer one takes it", "Rail 0,0", "Ball 0.4,-0.8", "Ball in OnePlace"},
	{"what lies on a board doesn't fly to a peg", "Board 0,-1, BigPeg 0,0.2", "Ball 0,-1.2", "Ball in Top"},
	{"unless the board's own peg is meant", "Rack 0,-1", "Ball 0,-1.2", "Ball in PegPlace"},
	{"but what is let go higher up does", "Board 0,-1, BigPeg 0,0.2", "Ball 0.4,-1", "Ball in PegPlace"},
	{"and what is put over somebody before the board", "Board 0,-3", "Adult 0,-2, SleepingBag 0,-3.2",
		"SleepingBag in Adult"},
	{"but not round whom a table hides", "Seat 0,-2.6, Table 0,-3", "Adult Seat, SleepingBag 0,-1.8",
		"SleepingBag in HandLeftCollider"},
	{"nothing goes into what it carries", "", "Cart -4,0", "Cart in FloorSurface"},
	{"only what is held into the sky floats there", "Sky 0,0", "Ball -1.2,-2.4", "Ball in FloorSurface"},
	{"nor does it stick to a cloth beside it", "Cloth 0,0", "Ball -1.2,-2.4", "Ball in FloorSurface"},
	{"and nothing that the finger gives to somebody", "Adult 0,-3, Air 0,0", "Glider 0,-1.6", "Glider in Adult"},
	{"a basket takes what is held into it", "", "Basket 0,-3, Ball 0,-4", "Ball in Inside"},
	{"so does one on a table", "Table 0,-3", "Basket 0,-1, Ball 0,-2.1", "Ball in Inside"},
	{"but not what only brushes it", "", "Basket 0,-3, Ball 0.4,-4.4", "Ball in FloorSurface"},
	{"nor what is let go before it", "", "Basket 0,-3, Ball 0,-5", "Ball in FloorSurface, Ball before Basket"},
	{"a mole looks out of it", "", "Basket 0,-3, Mole 0,-4", "Mole at 0,-2.4"},
	{"and a ball out of a gondola", "Gondola 0,-3", "Ball Gondola", "Ball at 0,-1.85"},
	{"it lies on the shelf where it was seen, not where the finger was", "Shelves 0,-1", "Ball 0,-1.6",
		"Ball in Upper"},
	{"in a chest it lies where it's found", "Chest 0,-3", "Lid tapped, Case 0,-3, Cushion 0,-3, Marble 0,-3.4",
		"Marble at -0.5,-1.25"},
	{"in a full basket it lies on the others", "", "Basket 0,-4, Cushion 0,-4, Pillow 0,-4",
		"Cushion below Pillow, Cushion before Pillow"},
	{"or on those beside, if somebody stands before these", "",
		"Basket 0,-4, Cushion 0,-4, Pole 0.5,-4, Trunk -1,-4.6, Ball -0.4,-2.6", "Ball at 0.2,-1.82"},
	{"or behind them, if it would hide a face", "Cot 0,-4", "Baby -0.5,-4, Baby2 0.5,-4, Baby3 0,-4",
		"Baby before Baby3, Baby2 before Baby3, Baby below Baby3"},
	{"and comes down when they are taken out", "", "Basket 0,-4, Cushion 0,-4, Pillow 0,-4, Cushion 5,-4",
		"Pillow at 0,-2.72"},
	{"so they do in a chest", "Chest 0,-3", "Lid tapped, Case 0,-3, Block 0,-3, Case 5,-4", "Block at 0,-1.85"},
	{"but in a post box before them", "PostBox 0,-3", "Cushion 0,-2.7, Pillow 0,-2.7", "Pillow before Cushion"},
	// Who makes room
	{"a place for one is taken", "One 0,0", "Ball One, ToyA One", "Ball in PegPlace, ToyA in FloorSurface"},
	{"or who is there hops off", "OneHops 0,0", "Ball OneHops, ToyA OneHops", "ToyA in PegPlace, Ball in FloorSurface"},
	{"what hops off doesn't go overboard", "OneHops 0,-1, Pond 0.6,-3", "Ball OneHops, ToyA OneHops",
		"ToyA in PegPlace, Ball in FloorSurface"},
	{"nor into a basket", "OneHops 0,-1", "Basket 0.6,-4, Ball OneHops, ToyA OneHops", "Ball in FloorSurface"},
	{"what hops off onto a counter hides nothing behind it", "OneHops 0,-2.2, Board 0,-2.6",
		"Block OneHops, Pillow 0,-1.8, Marble OneHops", "Block at 1.4,-2.05"},
	{"nor does it cover anything", "OneHops 0,-2.6", "Ball OneHops, Trunk 1,-5, ToyA OneHops", "Trunk before Ball"},
	{"a board for one is taken", "Saucer 0,0", "Ball Saucer, ToyA Saucer", "Ball in Top, ToyA in FloorSurface"},
	{"on a board for two the first one makes room", "Tray 0,0", "Ball Tray, Cup -1,0, ToyA 1,0",
		"Ball in FloorSurface, Cup in Top, ToyA in Top"},
	{"from a swing, too, hops what the next one would hide", "GardenSwing 0,2", "Bale 0,-0.4, Bale2 0,-0.4",
		"Bale2 in SwingSeat, Bale in FloorSurface"},
	{"but not what a table makes something of", "MixingBoard 0,0", "Bale 0,0.8, Bale2 0,0.8",
		"Bale in MixingTop, Bale2 in MixingTop"},
	{"nor what is covered by the paper that wraps it", "WrappingBoard 0,0", "Bale 0,0.8, Sheet 0,0.8", "Bale in Gift"},
	{"and nothing lies on who hops off", "Scanner 0,-1", "Cushion 0,-1.6, Pillow 0,-1.6", "Pillow at 0,-0.6"},
	{"an animal does so for another one", "", "Nest 0,-5, Mole 0,-4.6, Cat 0,-4.6",
		"Cat in Nest, Mole in FloorSurface"},
	{"but for no toy", "", "Nest 0,-5, Mole 0,-4.6, Ball 0,-4.6", "Mole in Nest, Ball in FloorSurface"},
	{"nor does anything hop off for what falls from far above", "", "Nest 0,-5, Ball 0,-4.6, ToyA 0,-1",
		"Ball in Nest, ToyA in FloorSurface"},
	{"what is being weighed stays", "Scale 0,-1", "Ball 0,-1.6", "Ball in FloorSurface"},
	{"animals sit wherever people do", "Helicopter 0,-2", "Mole Helicopter", "Mole in ChairPlaceColliderPart"},
	{"people sit down where a toy lies", "Seat 0,-3", "Ball Seat, Child 0,-2", "Child in Seat, Ball in FloorSurface"},
	{"but on nobody's lap", "Seat 0,-3", "Adult 0,-2, Child 0,-2", "Child in FloorSurface"},
	{"if the seat beside is free, they take that", "Couch 0,-3", "Adult 0,-2, Child 0.6,-2",
		"Child in ChairPlaceColliderPart3"},
	{"nor does anybody stand there", "", "Armchair 0,-4, Child 0,-3, Adult 0,0", "Adult in FloorSurface"},
	{"from a full board hops whose face the next one would hide", "", "Block 0,-5, Mole 0,-3.8, Mole2 0,-3.8",
		"Mole2 in Block, Mole in FloorSurface"},
	{"but for no toy", "", "Block 0,-5, Mole 0,-3.8, Ball 0,-3.8", "Mole in Block, Ball in FloorSurface"},
	{"what would hide whoever sits down hops aside", "Bench 0,-4", "Trunk -1,-5.2, Child -1,-3", "Trunk beside Child"},
	{"so does whom they would hide", "", "Child 0.3,-2.6, Roller 0,-5, Adult 0,-2.75",
		"Adult in Roller, Child beside Adult"},
	{"and whoever sits there, with the chair", "", "Chair 0.2,-3, Child 0.2,-2.2, Roller 0,-5, Adult 0,-2.75",
		"Adult in Roller, Child in Chair, Chair beside Adult"},
	{"but not what somebody sits on, on a bench", "Bench 0,-4", "Pouf 0,-3, Adult 0,-2, Child -1,-2",
		"Pouf at 0,-3.45"},
	{"nor what the next one sits down on", "", "PushCar 0,-4, Child 0,-3", "PushCar at 0,-3.13"},
	{"who is let go low at a full trampoline stands before it, and hides nobody on it", "Trampoline 0,-4.78",
		"Adult 0,-3.3, Man 0,-3.3, Lady 0,-3.3, Gran 0,-4.5", "Gran in FloorSurface"},
	// Who carries whom
	{"nobody holds what carries somebody", "", "Adult 0,-2, Pouf 5,-3, Child 5,-2.2, Pouf 1,-3",
		"Pouf in FloorSurface, Child in Pouf"},
	{"nor what carries that", "", "Adult 0,-2, Lath 0.8,-3, Chair 5,-3, Child 5,-2.2, Chair 1.8,-1.2",
		"Lath in Adult, Chair in FloorSurface"},
	{"it stands on things, not in them", "Trough 0,-3", "Chair 6,-3, Child 6,-2.2, Chair 1,-1",
		"Chair in FloorSurface"},
	{"who sits on what is thrown away gets off", "Bin 6,-2", "Mat 0,-5, Chair 0,-4, Child 0,-3.4, Mat 6,-2.4",
		"Mat in TrashedPool, Chair in Mat, Child in FloorSurface"},
	{"no bin takes a baby in a basket", "Bin 6,-2", "Basket 0,-3, Baby 0,-4, Basket 6,-2",
		"Baby in Basket, Basket in FloorSurface"},
	{"no pot takes a baby, nor an animal", "", "Pot 0,-4, Mole 0,-3.6, Baby 0,-3.6, Marble 0,-3.6",
		"Baby in FloorSurface, Mole in FloorSurface, Marble in Pot"},
	{"nor does the stove", "Stove 0,-2.5", "Baby -2.4,-0.6", "Baby in FloorSurface"},
	{"nor does the ledge before a burning oven", "Oven 0,-1.9", "Baby 0,-1.5", "Baby in FloorSurface"},
	{"where bread may lie", "Oven 0,-1.9", "Bun 1.6,-1.6", "Bun in OvenLedge"},
	{"nor does a safe", "Safe 0,-1", "Lid tapped, Baby 0,-1", "Baby in FloorSurface"},
	{"a chest doesn't shut over one", "Chest 0,-3", "Lid tapped, Baby 0,-3, Chest tapped, Ball 1,-3", "Ball in Chest"},
	{"nobody loses their seat to the next one", "Sofa 0,-4", "Child 0.3,-3, Twin -0.3,-3",
		"Child in Sofa, Twin in Sofa"},
	{"what no finger can carry stays", "Ferry 0,-4", "Child 0,-3", "Child in Ferry, Funnel at 0,-2.4"},
	{"what would be held before the next one changes hands", "ParkBench 0,-4",
		"Adult 0.9,-3, Case -0.3,-2.3, Child -1,-3.3", "Child in ParkBench, Case in HandRightCollider"},
	// Onto which surface
	{"what is let go before a board's front lies on it", "Board 0,-1", "Ball 1,-1.7", "Ball in Top"},
	{"what is let go below it falls", "Board 0,-1", "Ball 1,-1.8", "Ball in FloorSurface"},
	{"a desk has a broader front", "Desk 0,-3", "Ball 0,-3.8", "Ball at 0,-1.9"},
	{"a machine's buttons hide the ears of oats in its outlet, but no face", "Feeder 0,-1", "Oats 0,-3.4, Calf 0,-3.4",
		"Oats at 0,-2.6, Calf in FloorSurface"},
	{"half of it may not hang in the air", "Board 0,-1", "Ball 2.2,-1.4", "Ball in FloorSurface"},
	{"nothing vanishes behind a curtain", "Board 0,-1, Curtain 0,0", "Ball 0,-0.4", "Ball in FloorSurface"},
	{"a ball finds no hold on what is steep", "Slide 0,-1", "Ball 0,0", "Ball in FloorSurface"},
	{"nothing lies on what is narrower", "Plank 0,-1", "Ball 0,-1", "Ball in FloorSurface"},
	{"a stool catches what is let go over it", "", "Stool 0,-5.6, Cup 0,-4.8", "Cup in Stool"},
	{"and what falls onto the floor there", "", "Stool 0,-5.6, Cup 0,-3.6", "Cup in Stool"},
	{"but people walk behind it", "", "Stool 0,-5.6, Doll 0,-3.8", "Doll in FloorSurface"},
	{"people stand on things", "Table 0,-3", "Doll 1,-1", "Doll in Table"},
	{"not in them", "Trough 0,-3", "Doll 1,-1, Ball -1,-1", "Doll in FloorSurface, Ball in Trough"},
	{"unless that was made for them", "Doorway 0,-3", "Doll 1,-1", "Doll in Doorway"},
	{"or says who may stand there", "Pulpit 0,-3", "Doll 1,-1", "Doll in Pulpit"},
	{"they would rather sit on the sofa behind a table", "Seat 0,-1.6, Table 0,-3", "Child 0,-0.9", "Child in Seat"},
	{"though their feet are on the table", "Seat 0,-1.6, Table 0,-3", "Adult 0,0", "Adult in Seat"},
	{"who is held by the hair sits where the finger is", "Seat 0,-1", "Adult/Parts/Head/HatPlace 0,-1",
		"Adult in Seat"},
	{"but stands before the seat if it's beside that", "Seat 0,-1", "Adult/Parts/Head/HatPlace 0.8,-1",
		"Adult in FloorSurface"},
	{"or in a foot bath that the feet are in", "Seat 0,-1, FootBath 0,-3.6", "Adult/Parts/Head/HatPlace 0,-1",
		"Adult in FootBath"},
	{"whose legs sit already doesn't mean the bed behind", "SoftMat 0,-3.2, ParkBench 0,-3.4", "Adult 0.9,-2.3",
		"Adult in ParkBench"},
	{"nobody stands on what a hand could hold", "", "Block 0,-5, Doll 0,-2.5", "Doll in FloorSurface"},
	{"a ball does", "", "Block 0,-5, Ball 0,-3.5", "Ball in BlockTop"},
	{"people stand on a skateboard, small as it is", "Board 0,-3", "Skateboard Board, Child 0,0",
		"Child in Skateboard"},
	{"what a sitter would hide falls past the seat", "", "Chair 0,-4, Child 0,-2.4, Marble 0,-3.4",
		"Marble in FloorSurface"},
	{"so does what would hide the sitter's face", "", "SmallStool 0,-5, Child 0,-3.4, Trunk 0,-3",
		"Trunk in FloorSurface"},
	{"the floor takes what was let go beside its end", "Post 20.3,-3", "Ball Post", "Ball in FloorSurface"},
	{"the floor takes what was let go below it", "", "Crate 0,-5.9", "Crate in FloorSurface"},
	// Where on it
	{"what would hang before a car stands before it", "Car 0,-4", "Doll 0,-2.5", "Doll below Car"},
	{"whoever stands beside it may stand farther away", "Car 0,-4", "Adult 3,-2.4", "Car below Adult"},
	{"what would be hidden comes before what hides it", "", "Crate 0,-4, Ball 0,-4.6", "Ball before Crate"},
	{"glass hides it, too", "", "Jar 0,-5, Ball 0,-4.6", "Ball before Jar"},
	{"a cup hides nothing beside it", "", "Cup 0,-5, Marble 0.8,-4.9", "Cup before Marble"},
	{"a tool lies before whom it is for", "", "Sheep 0,-5, Comb 1.6,-4.4", "Comb before Sheep"},
	{"but not right before what it was used on", "", "Sheep 0,-5, Rake 0,-5", "Rake beside Sheep"},
	{"what would hide something small lies behind it", "", "Marble 0,-5, Cushion 0,-5", "Marble before Cushion"},
	{"or beside it", "", "Marble 0,-5, Cushion 0,-5.4", "Cushion beside Marble"},
	{"two on a board lie side by side", "Board 0,-1", "Ball Board, ToyA Board", "Ball in Top, ToyA beside Ball"},
	{"or farther apart, where the board wants it", "Album 0,-1", "Case Album, Ball 0.4,-1", "Ball at 1.2,-0.65"},
	{"so do a large and a small one", "Board 0,-1", "Marble Board, Cushion 0,-1.4", "Cushion beside Marble"},
	{"no pile there is hidden", "Stall 0,-1", "Trunk 0,0", "Patches before Trunk"},
	{"what stands on a board stays seen", "Board 0,-3.6", "Vase Board, Case 0,-4.6", "Case beside Vase"},
	{"what is large goes aside before a face", "", "Child 0,-3, Trunk 0,-4.8", "Trunk at 1.2,-3.1"},
	{"though three stand in a row", "", "Twin -2.2,-3, Child 0,-3, Boy 2.2,-3, Trunk 0,-4.8", "Trunk at 3.5,-3.1"},
	{"a kite hides no nose between the eyes", "", "Child 0,-3, Kite 0,-4.8", "Kite beside Child"},
	{"so it does on a bench", "Bench 0,-4", "Child -1,-3.2, Trunk -0.8,-4.4", "Trunk at 0.4,-2.55"},
	{"and before it", "Bench 0,-4", "Child -1,-3.2, Trunk -1,-5.2", "Trunk beside Child"},
	{"people find room at the bench's other end", "Bench 0,-4", "Child -1,-3.2, Adult -1.2,-2", "Adult in Seat"},
	{"or stand below, if there is none", "Plate 0,-3", "Child 0,-2, Twin 0.2,-1", "Twin in FloorSurface"},
	{"what stands on a table hides no face behind it", "Seat 0,-1.6, Table 0,-3", "Child Seat, Trunk 0,-1.6",
		"Trunk in Table, Trunk beside Child"},
	{"people come before what would hide them", "", "Trunk 0,-5, Child -0.4,-3", "Child before Trunk"},
	{"their lips are seen, too", "", "Child 0,-2.8, Twin 0,-3.5", "Twin at -1,-3.2"},
	{"what is narrow hides no baby's face, either", "", "Pole 0,-4.4, Baby 0,-4.4", "Baby before Pole"},
	{"nor is the baby in somebody's arm hidden", "", "Child 0,-3, Adult 5,-2, Baby 4.2,-3, Adult 0.8,-2",
		"Baby in Adult, Baby beside Child"},
	{"a machine's button stays free", "Machine 0,-4", "Ball 0,-4.8", "Ball beside ButtonRed"},
	{"so does one that has a name and a picture of its own", "Jukebox 0,-4", "Ball 0,-4.8", "Ball beside PlayButton"},
	{"so does one on a sheet as large as its machine", "WhaleScanner 0,-2", "Case -1.9,-4.4", "Case at -1.3,-4.43"},
	{"so does that of one that was moved there", "", "Radio 0,-4, Ball 0,-4.6", "Ball beside ButtonPlay"},
};

// What the rows name and data/Prefabs/Objects/Test hasn't.
static const std::map<std::string, std::string> props = {
	{"Bale", R"("Movable": { "size": [1.6, 1.4], "type": ["Toy"] })"},
	{"Bale2", R"("Movable": { "size": [1.6, 1.4], "type": ["Toy"] })"},
	{"MixingBoard", R"("Fixture": { "size": [2, 0.1] }, "FblFoodMixerSurface": { "m_spawnPlace": "MixingTop" },
		"Surfaces": { "parts": [{ "name": "MixingTop", "size": [2, 0.1] }] })"},
	{"WrappingBoard",
		R"("Fixture": { "size": [2, 0.1] }, "FblGiftWrapperSurfaceAllKind": { "m_spawnPlace": "WrappingTop" },
		"Surfaces": { "parts": [{ "name": "WrappingTop", "size": [2, 0.1] }] })"},
	{"Sheet", R"("Movable": { "size": [1.6, 1.4], "type": ["Toy"] },
		"FblWrapperGift": { "m_wrapIntoBoxObjectPath": "Market/GiftDots" })"},
	{"Bin", R"("Fixture": { "size": [1, 1] }, "Places": { "parts": [{ "name": "GarbageColliderPart" }] })"},
	{"Dustbin", R"("Bin": { "size": [1.2, 1.4] })"},
	{"Cat", R"("like": "Prefabs/Objects/Witch/BlackCat")"},
	{"Pile", R"("Pile": { "size": [1, 1], "of": "Test/Ball" })"},
	{"BallBlue", R"("like": "Prefabs/Objects/Test/Ball", "PrefabPath": { "m_path": "Test/BallBlue" })"},
	{"Pail", R"("Movable": { "size": [1, 1] }, "Places": { "parts": [{ "name": "GarbageColliderPart" }] })"},
	{"Peg", R"("Fixture": { "size": [0.2, 0.2] }, "Places": { "parts": [{ "name": "PegPlace" }] })"},
	{"BigPeg",
		R"("Fixture": { "size": [0.2, 0.2] }, "Places": { "parts": [{ "name": "PegPlace", "size": [1, 1.6] }] })"},
	{"Mast", R"("Fixture": { "size": [0.2, 4] }, "Places": { "parts": [{ "name": "PegPlace", "size": [1, 4.4] }] })"},
	{"One", R"("Fixture": { "size": [0.2, 0.2] },
		"Places": { "parts": [{ "name": "PegPlace", "m_maxFblObjectChild": 1 }] })"},
	{"OneHops", R"("Fixture": { "size": [0.2, 0.2] },
		"Places": { "parts": [{ "name": "PegPlace", "m_maxFblObjectChild": 1, "m_makesRoom": true }] })"},
	{"Rail", R"("Fixture": { "size": [2, 0.1] }, "Places": { "parts": [
		{ "name": "PegPlace", "at": [-0.4, 0], "size": [2, 1] }, { "name": "OnePlace", "at": [0.4, 0], "size": [2, 1] }] })"},
	{"Rack", R"("Fixture": { "size": [4, 0.1] }, "Surfaces": { "parts": [{ "name": "Top", "size": [4, 0.1] }] },
		"Places": { "parts": [{ "name": "PegPlace", "at": [0, 1.2], "size": [1, 1.6] }] })"},
	{"Board", R"("Fixture": { "size": [4, 0.1] }, "Surfaces": { "parts": [{ "name": "Top", "size": [4, 0.1] }] })"},
	{"Counter", R"("Fixture": { "size": [2, 0.1] }, "Surfaces": { "parts": [{ "name": "Top", "size": [2, 0.1] }] },
		"Places": { "parts": [{ "name": "TopSurfaceCol", "at": [0, 0.6], "size": [2, 1.1] }] })"},
	{"Stall", R"("Fixture": { "size": [4, 0.1] }, "Surfaces": { "parts": [{ "name": "Top", "size": [4, 0.1] }] },
		"children": [{ "name": "Top", "children": [
			{ "name": "Patches", "like": "Prefabs/Objects/Camp/PatchStackStar", "at": [0, 0.7] }] }])"},
	{"SmallStool", R"("like": "Prefabs/Objects/Playroom/Stool")"},
	{"Plank", R"("Fixture": { "size": [0.4, 0.1] }, "Surfaces": { "parts": [{ "name": "Top", "size": [0.4, 0.1] }] })"},
	{"Slide",
		R"("angle": 70, "Fixture": { "size": [3, 0.1] }, "Surfaces": { "parts": [{ "name": "Top", "size": [3, 0.1] }] })"},
	{"Sky", R"("Fixture": { "size": [3, 3] },
		"Places": { "parts": [{ "name": "OuterSpacePart", "size": [3, 3], "m_isOuterSpace": true }] })"},
	{"Cloth", R"("Fixture": { "size": [3, 3] }, "Places": { "parts": [{ "name": "FreePlace", "size": [3, 3] }] })"},
	{"Air", R"("like": "Prefabs/Objects/Playroom/Air")"},
	{"Kite", R"("like": "Prefabs/Objects/Garden/Kite")"},
	{"FootBath", R"("like": "Prefabs/Objects/Salon/FootBath")"},
	{"GardenSwing", R"("like": "Prefabs/Objects/Garden/Swing")"},
	{"SoftMat", R"("like": "Prefabs/Objects/Gym/SoftMat")"},
	{"Couch", R"("like": "Prefabs/Objects/Cafe/CornerSofa")"},
	{"Feeder", R"("like": "Prefabs/Objects/Farm/FeedMachine")"},
	{"Oats", R"("like": "Prefabs/Objects/Farm/Oats")"},
	{"Calf", R"("like": "Prefabs/Objects/Farm/Calf")"},
	{"Glider", R"("like": "Prefabs/Objects/Playground/Glider")"},
	{"Pond", R"("Fixture": { "visible": false },
		"Surfaces": { "parts": [{ "name": "Water", "size": [3, 1], "m_isWaterSurface": true }] })"},
	{"Seat", R"("Fixture": { "size": [2, 1.6] },
		"Places": { "parts": [{ "name": "ChairPlaceColliderPartForAll", "size": [1.6, 3], "m_maxFblObjectChild": 1 }] })"},
	{"Car", R"("Fixture": { "size": [4, 3], "stands": true, "tap": true })"},
	{"Machine", R"("Fixture": { "size": [3, 2], "stands": true, "tap": true }, "children": [
		{ "name": "ButtonRed", "at": [0, -0.6], "SpriteRenderer": { "sprite": "Sprites/Particles/dot", "order": 2 } }])"},
	{"WhaleScanner", R"("like": "Prefabs/Objects/Clinic/WhaleScanner")"},
	{"Jukebox", R"("Fixture": { "size": [3, 2], "stands": true, "tap": true }, "children": [
		{ "name": "PlayButton", "tag": "Button", "at": [0, -0.6], "Fixture": { "picture": "Sprites/Particles/dot", "tap": true } }])"},
	{"Cart", R"("Movable": { "size": [1, 0.6], "type": ["Toy"] }, "children": [
		{ "name": "Hutch", "at": [0, 0.4], "Fixture": { "size": [0.2, 0.2] }, "Places": { "parts": [{ "name": "FreePlace" }] } }])"},
	{"Block", R"("Movable": { "size": [1.2, 1], "type": ["Toy"] },
		"Surfaces": { "parts": [{ "name": "BlockTop", "at": [0, 0.5], "size": [1.2, 0.1] }] })"},
	{"Sheep",
		R"("Movable": { "size": [2.6, 1.6] }, "Places": { "parts": [{ "name": "WoolPlace", "size": [2.6, 1.2] }] })"},
	{"Comb", R"("Movable": { "size": [0.6, 0.3], "touches": ["WoolPlace"] })"},
	{"Bun", R"("Movable": { "size": [0.8, 0.6], "type": ["Food"] })"},
	{"Case", R"("Movable": { "size": [1.4, 1.2], "type": ["Toy"] })"},
	{"Cushion", R"("Movable": { "size": [1.2, 0.6], "type": ["Toy"] })"},
	{"Radio", R"("Movable": { "size": [3, 1.6] }, "children": [
		{ "name": "ButtonPlay", "at": [0, -0.6], "SpriteRenderer": { "sprite": "Sprites/Particles/dot", "order": 2 } }])"},
	{"Mole", R"("Movable": { "size": [0.8, 1], "type": ["Toy"] }, "Animal": { "mouth": [24, 55] })"},
	{"Mole2", R"("Movable": { "size": [0.8, 1], "type": ["Toy"] }, "Animal": { "mouth": [24, 55] })"},
	{"Pillow", R"("Movable": { "size": [1.6, 0.7], "type": ["Toy"] })"},
	{"Marble", R"("Movable": { "size": [0.3, 0.3], "type": ["Toy"] })"},
	{"Trunk", R"("Movable": { "size": [1.6, 2.8] })"},
	{"Armchair", R"("Movable": { "size": [2, 3] },
		"Surfaces": { "parts": [{ "name": "Cushions", "at": [0, -0.2], "size": [2, 0.1], "m_surfaceCenterLanded": true }] },
		"Places": { "parts": [
			{ "name": "ChairPlaceColliderPart", "at": [0, 0.2], "size": [1.6, 2.6], "m_maxFblObjectChild": 1 }] })"},
	{"Baby", R"("like": "Prefabs/Objects/Clinic/Baby")"},
	{"Baby2", R"("like": "Prefabs/Objects/Clinic/Baby")"},
	{"Baby3", R"("like": "Prefabs/Objects/Clinic/Baby")"},
	{"Cot", R"("like": "Prefabs/Objects/Clinic/BabyCot")"},
	{"ParkBench", R"("like": "Prefabs/Objects/Garden/Bench")"},
	{"Album",
		R"("Fixture": { "size": [4, 0.1] }, "Surfaces": { "parts": [{ "name": "Top", "size": [4, 0.1], "m_apart": 1.2 }] })"},
	{"Bench", R"("Fixture": { "size": [4, 1.6], "stands": true, "tap": true }, "Places": { "parts": [
			{ "name": "ChairPlaceColliderPart", "at": [-1, 0.2], "size": [1.6, 2.6], "m_maxFblObjectChild": 1 }] },
		"Surfaces": { "parts": [{ "name": "Seat", "size": [4, 0.1], "order": 2 }] })"},
	{"Crane", R"("Fixture": { "size": [0.2, 0.2] },
		"Places": { "parts": [{ "name": "PegPlace", "at": [0, 2], "offset": [0, -2] }] })"},
	{"Cup", R"("like": "Prefabs/Objects/Playroom/Cup")"},
	{"Curtain", R"("Fixture": { "size": [3, 3] }, "children": [
		{ "name": "Parts", "children": [{ "name": "Picture", "tag": "Curtain" }] }])"},
	{"Desk", R"("Fixture": { "size": [3, 2], "stands": true, "tap": true },
		"Surfaces": { "parts": [{ "name": "Top", "size": [3, 1.6], "m_hasFront": true }] })"},
	{"Doorway", R"("Fixture": { "size": [4, 3] },
		"Surfaces": { "parts": [{ "name": "Sill", "at": [0, -0.5], "size": [4, 0.1], "m_isForPeople": true }] })"},
	{"Jar", R"("Movable": { "size": [1.2, 1.4], "color": "#ffffff60" })"},
	{"Lath", R"("Movable": { "size": [2.6, 0.4], "type": ["Toy"] },
		"Surfaces": { "parts": [{ "name": "Upper", "at": [0, 0.2], "size": [2.6, 0.1], "m_isForPeople": true }] })"},
	{"Pole", R"("Movable": { "size": [0.4, 1.6] })"},
	{"Pot", R"("like": "Prefabs/Objects/Kitchen/Pot")"},
	{"Mug", R"("Movable": { "size": [0.5, 0.5], "type": ["Drink"] })"},
	{"Mould", R"("like": "Prefabs/Objects/Playground/MouldFlower")"},
	{"Nest", R"("like": "Prefabs/Objects/Salon/PetCushion")"},
	{"Potion", R"("Movable": { "size": [1.2, 1.2], "type": ["Drink", "Toy"] })"},
	{"Post", R"("Fixture": { "size": [0.1, 0.1] })"},
	{"Pulpit", R"("Fixture": { "size": [4, 3] },
		"Surfaces": { "parts": [{ "name": "Sill", "at": [0, -0.5], "size": [4, 0.1], "m_onlyAccepted": ["doll"] }] })"},
	{"Rake", R"("Movable": { "size": [1.4, 1], "touches": ["WoolPlace"] })"},
	{"Heap", R"("like": "Prefabs/Objects/Misc/SandBase")"},
	{"Saucer", R"("Fixture": { "size": [1, 0.1] },
		"Surfaces": { "parts": [{ "name": "Top", "size": [1, 0.1], "m_maxFblObjectChild": 1 }] })"},
	{"Scale", R"("Fixture": { "size": [1, 0.1] },
		"Surfaces": { "parts": [{ "name": "Top", "size": [1, 0.1], "m_maxFblObjectChild": 1, "m_makesRoom": true }] },
		"children": [{ "name": "Top", "children": [
			{ "name": "Cake", "at": [0, 0.35], "Movable": { "size": [0.6, 0.6] }, "FblDraggable": { "m_isInactive": true } }] }])"},
	{"Scanner", R"("Fixture": { "size": [2, 0.1] },
		"Surfaces": { "parts": [{ "name": "Top", "size": [2, 0.1], "m_maxFblObjectChild": 1, "m_makesRoom": true }] },
		"Places": { "parts": [{ "name": "TopSurfaceCol", "at": [0, 0.7], "size": [2, 1.3] }] },
		"children": [{ "name": "Light", "SpriteRenderer": { "sprite": "Sprites/Particles/dot", "order": 2 } }])"},
	{"Shelves", R"("Fixture": { "size": [3, 3] }, "Surfaces": { "parts": [
			{ "name": "Lower", "at": [0, -1.4], "size": [3, 0.1] }, { "name": "Upper", "size": [3, 0.1] }] },
		"Places": { "parts": [{ "name": "LowerSurfaceCol", "at": [0, -0.7], "size": [3, 1.3] },
			{ "name": "UpperSurfaceCol", "at": [0, 0.7], "size": [3, 1.3] }] })"},
	{"Skateboard", R"("Movable": { "size": [1.6, 0.4], "type": ["Toy"] },
		"Surfaces": { "parts": [{ "name": "Deck", "at": [0, 0.2], "size": [1.6, 0.1], "m_isForPeople": true }] })"},
	{"Sofa", R"("Fixture": { "size": [4, 1.6], "stands": true, "tap": true },
		"Surfaces": { "parts": [{ "name": "Cushions", "size": [4, 0.1] }] }, "Places": { "parts": [
			{ "name": "ChairPlaceColliderPart", "at": [-0.3, 0.2], "size": [0.6, 2.6], "m_maxFblObjectChild": 1 },
			{ "name": "ChairPlaceColliderPart2", "at": [0.3, 0.2], "size": [0.6, 2.6], "m_maxFblObjectChild": 1 }] })"},
	{"Pouf", R"("Movable": { "size": [1.6, 1], "type": ["Toy"] }, "Places": { "parts": [
			{ "name": "ChairPlaceColliderPart", "at": [0, 0.3], "size": [1, 2.6], "m_maxFblObjectChild": 1 }] })"},
	{"Ferry", R"("Fixture": { "size": [4, 1.6], "stands": true, "tap": true }, "Places": { "parts": [
			{ "name": "ChairPlaceColliderPart", "at": [0, 0.2], "size": [1.6, 2.6], "m_maxFblObjectChild": 1 }] },
		"Surfaces": { "parts": [{ "name": "Deck", "size": [4, 0.1], "order": 2 }] }, "children": [
			{ "name": "Deck", "children": [{ "name": "Funnel", "at": [0, 1.6], "Fixture": { "size": [1, 3] } }] }])"},
	{"Stove", R"("like": "Prefabs/Objects/Kitchen/StoveWide")"},
	{"Oven", R"("like": "Prefabs/Objects/Kitchen/PizzaOven")"},
	{"Stool",
		R"("Movable": { "size": [2, 1] }, "Surfaces": { "parts": [{ "name": "Seat", "at": [0, 0.5], "size": [2, 0.1] }] })"},
	{"Table", R"("Fixture": { "size": [4, 2], "stands": true, "tap": true },
		"Surfaces": { "parts": [{ "name": "Top", "at": [0, 1], "size": [4, 0.1] }] })"},
	{"Tray", R"("Fixture": { "size": [3, 0.1] },
		"Surfaces": { "parts": [{ "name": "Top", "size": [3, 0.1], "m_maxFblObjectChild": 2, "m_makesRoom": true }] })"},
	{"Trough",
		R"("Fixture": { "size": [4, 3] }, "Surfaces": { "parts": [{ "name": "Bottom", "at": [0, -0.5], "size": [4, 0.1] }] })"},
	{"Adult", R"("like": "Prefabs/Objects/People/Adult")"},
	{"Man", R"("like": "Prefabs/Objects/People/Adult")"},
	{"Lady", R"("like": "Prefabs/Objects/People/Adult")"},
	{"Gran", R"("like": "Prefabs/Objects/People/Adult")"},
	{"Child", R"("like": "Prefabs/Objects/People/Child")"},
	{"Twin", R"("like": "Prefabs/Objects/People/Child")"},
	{"Boy", R"("like": "Prefabs/Objects/People/Child")"},
	{"Mask", R"("like": "Prefabs/Objects/Fair/MaskCat")"},
	{"Hat1", R"("like": "Prefabs/Objects/Wardrobe/Hat1")"},
	{"Teddy", R"("like": "Prefabs/Objects/Home/Teddy")"},
	{"SleepingBag", R"("like": "Prefabs/Objects/Camp/SleepingBagWhale")"},
	{"Basket", R"("like": "Prefabs/Objects/Playroom/Basket")"},
	{"Chair", R"("like": "Prefabs/Objects/Home/Chair")"},
	{"Mat", R"("like": "Prefabs/Objects/Home/BathMat")"},
	{"Bucket", R"("like": "Prefabs/Objects/Playground/BucketCastle")"},
	{"Helicopter", R"("like": "Prefabs/Objects/Street/Helicopter")"},
	{"PushCar", R"("like": "Prefabs/Objects/Playground/PushCar")"},
	{"PostBox", R"("like": "Prefabs/Objects/Post/PostBox")"},
	{"Trampoline", R"("like": "Prefabs/Objects/Playground/Trampoline")"},
	{"Roller", R"("like": "Prefabs/Objects/Playground/Skateboard")"},
	{"Chest", R"("like": "Prefabs/Objects/Playroom/ToyChest")"},
	{"Safe", R"("like": "Prefabs/Objects/Home/Safe")"},
	{"Gondola", R"("Fixture": { "size": [3, 2] }, "Places": { "parts": [
		{ "name": "ChairPlaceColliderPartForAll", "at": [0, 0.4], "size": [2, 2], "order": -1 }] })"},
	{"Plate", R"("Fixture": { "size": [1.4, 0.1] },
		"Surfaces": { "parts": [{ "name": "Top", "size": [1.4, 0.1], "m_isForPeople": true }] })"},
};

static std::vector<std::vector<std::string>> Phrases(const std::string& text) {
	std::vector<std::vector<std::string>> phrases;
	std::istringstream parts(text);
	for (std::string word; parts >> word;) {
		if (phrases.empty() || phrases.back().back().ends_with(",")) {
			if (!phrases.empty()) phrases.back().back().pop_back();
			phrases.emplace_back();
		}
		phrases.back().push_back(word);
	}
	return phrases;
}

static std::string Prop(const std::string& name, const std::string& at) {
	auto known = props.find(name);
	return R"({ "name": ")" + name + R"(", "at": [)" + at + "], " +
		(known == props.end() ? R"("like": "Prefabs/Objects/Test/)" + name + "\"" : known->second) + " }";
}

static std::optional<Vector2> PointOf(const std::string& text) {
	Vector2 point;
	if (std::sscanf(text.c_str(), "%f,%f", &point.x, &point.y) == 2) return point;
	return std::nullopt;
}

static bool IsTrue(Room& room, const std::string& what, const std::string& is, const std::string& other) {
	SceneObject& thing = room[what].Object();
	if (is == "in")
		return thing.Parent()->name == other || thing.Parent()->GetAbove<FblObject>()->Object().name == other;
	if (is == "at") return Distance(thing.Position().XY(), PointOf(other).value()) < 0.1f;
	SceneObject& there = *room.world.Find(other);
	if (is == "before") return room[what].Parts().Sprites().front()->IsInFrontOf(there);
	if (is == "below") return room[what].WorldBottomPos().y < room[other].WorldBottomPos().y;
	return is == "beside" && std::abs(thing.Position().x - there.Position().x) > 0.3f;
}

TEST_CASE("what is let go lands where a child expects it") {
	for (auto& [rule, there, letGo, then] : rows) {
		INFO(std::string(rule));
		std::string objects;
		for (auto& prop : Phrases(there)) objects += Prop(prop[0], prop[1]) + ",";
		int x = -9;
		for (auto& thing : Phrases(letGo)) {
			std::string name = thing[0].substr(0, thing[0].find('/')); // perhaps it's taken by a part
			if (thing[1] != "tapped" && objects.find('"' + name + '"') == std::string::npos)
				objects += Prop(name, std::to_string(x += 2) + ", 4") + ",";
		}
		objects.pop_back();
		Room room(objects);
		for (auto& thing : Phrases(letGo)) {
			auto at = PointOf(thing[1]);
			if (thing[1] == "tapped") room.child.Tap(thing[0]);
			else if (!at) room.child.Drag(thing[0], thing[1]);
			else room.child.Drag(thing[0], std::to_string(640 + 60 * at->x) + "," + std::to_string(360 - 60 * at->y));
			room.world.Run(1.5f);
		}
		for (auto& fact : Phrases(then)) {
			CAPTURE(fact);
			INFO(room.child.Tell(fact[0]));
			CHECK(IsTrue(room, fact[0], fact[1], fact[2]));
		}
	}
}

// ---- What takes more than a row

TEST_CASE("a sleeping cat fits onto each chair") {
	for (std::string chair : {"Home/Chair", "Playroom/Stool", "Cafe/CafeChair", "Cafe/BarStool", "Farm/MilkingStool",
			 "Arcade/StarStool", "Clinic/Wheelchair", "Clinic/CloudChair", "Salon/WaitingChair"}) {
		CAPTURE(chair);
		Room room(R"({ "name": "Chair", "like": "Prefabs/Objects/)" + chair + R"(", "at": [0, -3] },
			{ "name": "Cat", "like": "Prefabs/Objects/Home/Cat", "at": [-6, -3] })");
		room.child.Drag("Cat", "Chair/SeatSurfaceCol");
		room.world.Run(1);
		CHECK(room["Cat"].Object().Parent()->name == "Seat");
	}
}

static std::string Board(
	const std::string& name, const std::string& at, const std::string& places, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "at": )" + at +
		R"(, "Fixture": { "size": [0.2, 0.2] }, "Places": { "parts": [ )" + places + " ] }" + more + " }";
}

class FlimsyBox : public FblComponentActive, public IPlaceColliderTrigger {
public:
	void OnSubmitItem(const ColliderTriggerData&) override {
		GameController()->GetDestructionController().ToTrash(*Owner());
	}
};
COMPONENT(FlimsyBox)

TEST_CASE("a box that is thrown away by what comes in doesn't take it along") {
	Room room(Board("Box", "[0, 1]", R"({ "name": "PegPlace" })", R"(, "FlimsyBox": {})") + "," +
		Thing("Ball", "[-4, -3.7]"));
	room.child.Drag("Ball", "PegPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room.On("TrashedPool") == List{"Box"});
	CHECK(room.On("FloorSurface") == List{"Ball"});
}

TEST_CASE("what is let go behind something large comes to stand in front of it") {
	Room room(Thing("Crate", "[0, -4.5]") + "," + Thing("Ball", "[-5, -3.7]"));
	room["Crate"].GetFblComponent<FblGravityable>()->Jump(); // onto the floor
	room.world.Run(1);
	for (auto& [finger, bottom] : std::map<std::string, float>{{"640,660", -5.55f}, {"840,660", -4.5f}}) {
		CAPTURE(finger);
		room.child.Drag("Ball", finger);
		room.world.Run(1);
		CHECK(room["Ball"].WorldBottomPos().y == doctest::Approx(bottom).epsilon(0.01));
	}
}

TEST_CASE("what only peeks out behind something, or behind what stands on it, comes to stand in front of it") {
	const struct {
		bool isLaden;
		float x, y;
		bool comesForward;
	} cases[] = {{false, 0, -3.3f, false}, {false, 0, -3.7f, true}, {true, 0, -3.3f, true}, {false, 1.36f, -4.4f, true},
		{false, 1.7f, -4.4f, false}};
	for (auto& [isLaden, x, y, comesForward] : cases) {
		CAPTURE(isLaden);
		CAPTURE(x);
		CAPTURE(y);
		Room room(R"({ "name": "Steps", "at": [0, -4.5], "Fixture": { "size": [3, 2], "stands": true, "tap": true },
			"children": [)" +
			(isLaden ? Thing("Vase", "[0, 1.45]") : "") + "] }," + Thing("Doll", "[-5, -3]"));
		room["Steps"].GetFblComponent<FblGravityable>()->Jump(); // onto the floor
		room.world.Run(1);
		room.Drop("Doll", {x, y});
		room.world.Run(1);
		bool isBefore = room["Doll"].WorldBottomPos().y < room["Steps"].WorldBottomPos().y;
		CHECK(isBefore == comesForward);
	}
}

TEST_CASE("nobody comes to stand before a face, a sheep's neither") {
	for (float x : {-0.8f, -0.4f, 0.0f, 0.4f, 0.8f}) {
		CAPTURE(x);
		Room room(R"({ "name": "Sheep", "like": "Prefabs/Objects/Farm/Sheep", "at": [0, -2.5] },
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-7, -2] })");
		room.Drop("Ann", {x, -2.6f});
		room.world.Run(1);
		for (Vector2 point : FaceOf(room["Sheep"]))
			for (auto& picture : room["Ann"].Parts().Sprites())
				CHECK(picture->CoverAt(room["Sheep"].Object().PointToWorld(point)) != Cover::Opaque);
	}
}

TEST_CASE("a gift goes to whom it is held before, into the hand that stays in the picture") {
	auto person = [](const std::string& name, float x) {
		return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/People/Adult", "at": [)" + std::to_string(x) +
			", -2.5] },";
	};
	for (auto& [x, receiver] : std::map<float, const char*>{{0, "Ann"}, {1.6f, "Bea"}, {-20.3f, "Cem"}}) {
		CAPTURE(x);
		Room room(person("Ann", 0) + person("Bea", 1.6f) + person("Cem", -20.3f) + Thing("Ball", "[5, -3.7]"));
		room.Drop("Ball", {x - 0.4f, -2.8f});
		room.world.Run(1);
		FblObject* holder = room["Ball"].Parenting().Parent();
		REQUIRE(holder);
		CHECK(holder->Object().name == receiver);
		CHECK(room.View().GetOutOfBGOffset(room["Ball"].Parts().Data()).x == 0);
	}
}

TEST_CASE("a hand takes what it gets by night, too") {
	Room room("Gameplay",
		R"({ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } },
		{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },)" +
			Thing("Ball", "[5, -3.7]") +
			R"(, { "name": "Night", "scale": 8, "SpriteRenderer": { "sprite": "Sprites/Playroom/night" } })");
	room.child.Drag("Ball", "Ann/Parts/ArmRightGroup/HandRight/HandRightCollider");
	room.world.Run(1);
	CHECK(room.On("HandRightCollider") == List{"Ball"});
}

TEST_CASE("a pet carrier is given by its handle") {
	Room room(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },
		{ "name": "Carrier", "at": [-5, -3.5], "like": "Prefabs/Objects/Salon/PetCarrier" })");
	room.child.Drag("340,495", "694,556"); // into her palm
	room.world.Run(1);
	CHECK(room.On("HandRightCollider") == List{"Carrier"});
}

TEST_CASE("what is put in front of something is drawn in front of it, though somebody else stands out of line") {
	Room room(Thing("Crate", "[0, -3]") + "," + Thing("Cup", "[4, -3]") + "," + Thing("Ball", "[-5, -3]"));
	room.Drop("Crate", {0, -3.6f});
	room.Drop("Cup", {4, -4.9f});
	room["Cup"].Object().SetSiblingIndex(0);
	room.Drop("Ball", {0, -4.5f});
	room.world.Run(1);
	CHECK(room.On("FloorSurface") == List{"Cup", "Crate", "Ball"});
}

TEST_CASE("what lands on a board hides nothing that is smaller") {
	Room room(
		R"({ "name": "Table", "at": [0, -1], "Fixture": {}, "Surfaces": { "parts": [ { "name": "Top", "size": [4, 0.1] } ] } },)" +
		Thing("Cup", "[-3, -3.75]") + "," + Thing("Jug", "[3, -3.55]"));
	for (const char* thing : {"Cup", "Jug", "Cup"}) {
		room.child.Drag(thing, "Top");
		room.world.Run(1);
	}
	CHECK(room.On("Top") == List{"Jug", "Cup"});
	room.child.Drag("Jug", "Top");
	room.world.Run(1);
	CHECK(room.On("Top") == List{"Jug", "Cup"});
}

TEST_CASE("what would vanish behind the next thing on a full board hops off") {
	std::string places;
	SUBCASE("a shelf") {}
	SUBCASE("a table, which also takes what is held over it") {
		places = R"(, "Places": { "parts": [ { "name": "TopSurfaceCol", "at": [0, 0.7], "size": [0.9, 1.3] } ] })";
	}
	Room room(
		R"({ "name": "Table", "at": [0, -1], "Fixture": {}, "Surfaces": { "parts": [ { "name": "Top", "size": [0.9, 0.1] } ] })" +
		places + " }," + Thing("Vase", "[-3, -3.55]") + "," + Thing("Jug", "[3, -3.55]"));
	for (const char* thing : {"Vase", "Jug"}) {
		room.child.Drag(thing, "Top", PlayScript::End::OwnFoot);
		room.world.Run(2);
	}
	CHECK(room.On("Top") == List{"Jug"});
	CHECK(room.On("FloorSurface") == List{"Vase"});
	room.child.Drag("Vase", "200,400"); // a finger finds it
}

TEST_CASE("what makes room hops there from where it was, and knows where it will lie") {
	Room room(Prop("OneHops", "0,0") + "," + Thing("Ball", "[-3, -3.7]") + "," + Thing("ToyA", "[3, -3.7]"));
	room.child.Drag("Ball", "OneHops");
	room.world.Run(1);
	FblObject& ball = room["Ball"];
	auto* gravityable = ball.GetFblComponent<FblGravityable>();
	Vector2 start = ball.RootTransform().Pos();
	room.Take("ToyA"), room.Carry(start), room.Release();
	CHECK(Distance(ball.RootTransform().Pos(), start) < 0.5f);
	Vector2 way = gravityable->WayToRest(), rest = ball.RootTransform().Pos() + way;
	CHECK(std::abs(way.x) > 0.5f);
	room.world.Run(0.1f);
	CHECK(Distance(ball.RootTransform().Pos() + gravityable->WayToRest(), rest) < 0.01f);
	room.world.Run(2);
	CHECK(Distance(ball.RootTransform().Pos(), rest) < 0.01f);
}

TEST_CASE("what is put into a bag lies between its sides") {
	Room room(R"({ "name": "Bag", "like": "Prefabs/Objects/Airport/BackpackSun", "at": [0, -2], "children": [
			{ "name": "Lamp", "SpriteRenderer": { "order": 3 } } ] },)" + // off: it shows nothing
		Thing("Ball", "[-4, -3.7]"));
	room.child.Tap("Bag");
	room.world.Run(0.5f);
	room.Drop("Ball", {-0.5f, -1.3f});
	room.world.Run(1);
	CHECK(room.On("Inside") == List{"Ball"});
	CHECK(room["Bag"].RootTransform().X() - room["Ball"].RootTransform().X() < 0.4f);
}

TEST_CASE("a place of low priority takes a thing only when no other does, whichever was touched first") {
	for (const char* start : {"[-4, -3.7]", "[4, -3.7]"}) {
		CAPTURE(start);
		Room room(Board("Peg", "[0.3, 2]", R"({ "name": "PegPlace" })") + "," +
			Board(
				"Low", "[-0.3, 2]", R"({ "name": "OnePlace" })", R"(, "FblPlaceCollider": { "m_lowPriority": true })") +
			"," + Thing("Ball", start));
		room.child.Drag("Ball", "Low/OnePlace", PlayScript::End::OwnMiddle);
		room.world.Run(0.5f);
		CHECK(room.On("PegPlace") == List{"Ball"});
	}
}

TEST_CASE("what still glides into its place falls when that is taken away") {
	Room room(Board("Peg", "[5, 2]", R"({ "name": "PegPlace" })") + "," + Thing("Ball", "[-4, -3.7]"));
	room.child.Drag("Ball", "Peg");
	room.world.Run(0.05f);
	REQUIRE(room.On("PegPlace") == List{"Ball"});
	room.Game().GetDestructionController().ToTrashParentOnly(room["Peg"]);
	room.world.Run(0.1f);
	CHECK(room["Ball"].RootTransform().Y() > 2); // it hops first
	room.world.Run(3);
	CHECK(room.On("FloorSurface") == List{"Ball"});
	CHECK(room["Ball"].RootTransform().Y() == doctest::Approx(-3.7f).epsilon(0.01));
	CHECK_FALSE(room["Ball"].IsInAction);
}

TEST_CASE("what a prop lets fall drops straight down, and its place doesn't catch it again") {
	Room room(
		R"({ "name": "Wall", "at": [0, 1], "Fixture": {}, "Places": { "parts": [ { "name": "PegPlace" } ] } }, )" +
		Thing("Ball", "[-3, -3.7]"));
	room.child.Drag("Ball", "PegPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	FblObject& ball = room["Ball"];
	Vector2 start = ball.RootTransform().Pos();
	LetFall(ball);
	for (int i = 0; i < 90; i++) {
		room.world.Step();
		CHECK(ball.RootTransform().Y() <= start.y);
	}
	CHECK(ball.RootTransform().X() == doctest::Approx(start.x));
	CHECK(room.On("FloorSurface") == List{"Ball"});
}

TEST_CASE("what was thrown away can't be pulled back by a finger that still presses it") {
	Room room(Thing("Ball", "[0, -3.7]"));
	Vector2 finger = room.Game().m_mainCamera->WorldToScreen(room["Ball"].Object().Position());
	room.world.touches.Press(finger);
	room.world.Step();
	room.Game().GetDestructionController().ToTrash(room["Ball"]);
	room.world.touches.Move(finger + Vector2(50, 50));
	room.world.Run(0.1f);
	CHECK(room.On("TrashedPool") == List{"Ball"});
}

TEST_CASE("what was held when something opened in front is let go by the next touch") {
	Room room(Thing("Ball", "[0, -3.7]"));
	auto& input = room.Game().GetUserInputController();
	Vector2 finger = room.Game().m_mainCamera->WorldToScreen(room["Ball"].Object().Position());
	auto& touches = room.world.touches;
	touches.Press(finger), touches.Move(finger + Vector2(0, 200));
	room.world.Run(0.1f);
	REQUIRE(room["Ball"].IsInAction);
	input.SetUIPointerDown(true);
	touches.Release(finger);
	room.world.Run(0.1f);
	input.SetUIPointerDown(false);
	touches.Press({1, 700});
	room.world.Run(1);
	CHECK(room.On("FloorSurface") == List{"Ball"});
	CHECK(input.GetCurrentActive() != &room["Ball"]);
}

TEST_CASE("a thing that is let go at once has its own size again") {
	Room room(Thing("Kite", "[0, 0]"));
	room.child.Drag("Kite", "700,200", PlayScript::End::Finger, 0.05f);
	room.world.Run(1);
	CHECK(room["Kite"].Object().Scale() == Vector3(1, 1, 1));
}

static Material::Kind MaterialOf(FblObject& thing) {
	auto& material = thing.Object().GetBelow<SpriteRenderer>()->material;
	return material ? material->kind : Material::Default;
}

TEST_CASE("what hops out of the water is dry with what is in it, and leaves no wave") {
	Room room("TestRoom", "");
	REQUIRE(MaterialOf(room["Cup"]) == Material::WaterSurface);
	REQUIRE(room.world.Find("wave_Boat"));
	room["Boat"].GetFblComponent<FblGravityable>()->Jump();
	room.world.Run(2);
	CHECK(room["Boat"].RootTransform().GetParent()->name == "FloorSurface");
	CHECK_FALSE(room.world.Find("wave_Boat"));
	CHECK(MaterialOf(room["Cup"]) == Material::Default);
}

TEST_CASE("a copy of what floats is dry") {
	Room room(R"({ "name": "Lake", "at": [0, 1], "Fixture": {}, "Surfaces": { "parts": [
		{ "name": "Water", "m_isWaterSurface": true } ] }, "children": [ { "name": "Water", "children": [ )" +
		Thing("ToyA", "[0, 0.3]") + " ] } ] }");
	FblObject& toy = room["ToyA"];
	REQUIRE(MaterialOf(toy) == Material::WaterSurface);
	auto* copy = room.Game().m_runtimeObjectCreator->CloneFblObject(&toy.Object(), nullptr, {}, "", false, true);
	CHECK(MaterialOf(*copy) == Material::Default);
	CHECK(MaterialOf(toy) == Material::WaterSurface);
}

TEST_CASE("a copy hops with all that it holds, and each copy's things are its own") {
	AddTextResource("Prefabs/Objects/Test/Pram", R"({ "Movable": { "size": [2, 1] }, "PrefabPath": {},
		"Surfaces": { "parts": [ { "name": "Inside" } ] }, "children": [ { "name": "Inside", "children": [
			{ "name": "Rattle", "at": [0, 0.6], "Movable": { "size": [0.5, 0.5] } } ] } ] })");
	Room room("");
	std::set<std::string> rattles;
	for (float x : {-4.0f, 0.0f, 4.0f}) {
		auto* pram = room.Game().m_runtimeObjectCreator->CloneFblObject("Test/Pram", nullptr, {x, 0}, false, true);
		room.world.Run(2);
		CHECK(pram->Object().Parent()->name == "FloorSurface");
		std::string rattle = pram->Object().FindChild("Inside")->Child(0).name;
		rattles.insert(rattle);
		room.Drop(rattle, {x + 1.5f, -3.5f});
		CHECK(room[rattle].Object().Parent()->name == "FloorSurface");
	}
	CHECK(rattles.size() == 3);
}

TEST_CASE("what is put on something tilted or moving stands on it as on a level board") {
	const struct {
		float angle;
		Vector2 speed; // units a second
	} trays[] = {{0, {2, 0}}, {0, {0, 2}}, {0, {0, -2}}, {15, {}}, {-15, {-1, 1}}};
	for (auto& [angle, speed] : trays) {
		CAPTURE(angle);
		CAPTURE(speed.y);
		// No wider than the ball, which is larger in the hand.
		Room room(R"({ "name": "Tray", "at": [0, -1], "angle": )" + std::to_string(angle) + R"(, "Fixture": {},
			"Surfaces": { "parts": [ { "name": "Top", "size": [0.65, 0.1] } ] },
			"Places": { "parts": [ { "name": "PegPlace", "at": [0, 3] } ] } },)" +
			Thing("Ball", "[-4, -3.7]") + "," + Thing("ToyA", "[4, -3.7]"));
		SceneObject &tray = room["Tray"].Object(), &ball = room["Ball"].Object(), &toy = room["ToyA"].Object();
		auto ride = [&, speed = speed](float seconds) {
			for (int step = 0; step < seconds / StepTime; step++) {
				tray.SetLocalPosition(tray.LocalPosition().XY() + speed * StepTime);
				room.world.Step();
			}
		};
		auto isStandingAt = [](const SceneObject& thing, Vector2 at) {
			return Distance(thing.LocalPosition().XY(), at) < 0.01f && thing.LocalAngle() == 0 &&
				thing.FindChild("Parts")->LocalAngle() == 0;
		};
		room.child.Drag("Ball", "Tray/Top");
		room.child.Drag("ToyA", "PegPlace", PlayScript::End::OwnMiddle);
		ride(1);
		REQUIRE(room.On("Top") == List{"Ball"});
		REQUIRE(room.On("PegPlace") == List{"ToyA"});
		float x = ball.LocalPosition().x;
		CHECK(isStandingAt(ball, {x, 0.35f}));
		CHECK(isStandingAt(toy, {}));
		room["Ball"].GetFblComponent<FblGravityable>()->Jump();
		ride(1);
		REQUIRE(room.On("Top") == List{"Ball"});
		CHECK(isStandingAt(ball, {x, 0.35f}));
	}
}
