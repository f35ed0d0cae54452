-- Classes that screens name already and that the program doesn't have yet: full name, base, fields with their kinds
-- ("?": may stay empty). Templates are checked against them, but they are left out of what is built. Once the program
-- describes a class of that name, the line here means nothing any more and can go.
return {
}
